/// The regional editions of the service. The one in force is the build setting `serviceCode`.
#pragma once

#include <cstdint>

namespace game {

enum class ServiceType : std::int32_t { Global = 0, Poskel = 1, Harvane = 2, China = 3, Japan = 4 };

class IService {
public:
    virtual ~IService() = default;
    virtual ServiceType GetServiceType() const { return ServiceType::Global; }
    virtual void Initialize() {}
};

class ServiceGlobal : public IService {};

class ServicePoskel : public IService {
public:
    ServiceType GetServiceType() const override { return ServiceType::Poskel; }
};

class ServiceHarvane : public IService {
public:
    ServiceType GetServiceType() const override { return ServiceType::Harvane; }
};

class ServiceChina : public IService {
public:
    ServiceType GetServiceType() const override { return ServiceType::China; }
};

class ServiceJapan : public IService {
public:
    ServiceType GetServiceType() const override { return ServiceType::Japan; }
};

} // namespace game
