/// Makes the sample's models in its content, with their clips and the pictures that are taken of them:
///
///     make_models CONTENT [--sheets FOLDER] [NAME...]
///
/// With names only what begins with one of them is made; the places go by "Stage".
/// The sheets show it from all sides and in motion.
#include "Order.h"
#include "cast/Cast.h"
#include "places/Furniture.h"
#include "places/Place.h"
#include "places/Shows.h"

#include <cstdio>

int main(int count, char** arguments) {
    if (count < 2) {
        std::fputs("usage: make_models CONTENT [--sheets FOLDER] [NAME...]\n", stderr);
        return 2;
    }
    Order order = {.content = arguments[1]};
    for (int index = 2; index < count; ++index) {
        if (std::string_view(arguments[index]) == "--sheets" && index + 1 < count)
            order.sheets = arguments[++index];
        else
            order.names.emplace_back(arguments[index]);
    }
    try {
        WriteCast(order);
        WritePlaces(order);
        WriteFurniture(order);
        WriteShows(order);
        Studio studio(order.content);
        TakePortraits(order, studio);
        TakeFurnitureIcons(order, studio);
        if (!order.sheets.empty()) TakeCastSheets(order, studio);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
