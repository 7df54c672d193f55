/// The form of an action file that people read and write.
///
///     <?xml version="1.0" encoding="utf-8"?>
///     <Actions>
///       <PreloadData Type="Object" Custom="AudioClip" Name="Sound/Swing.ogg" UsingGroup="Battle" UsingElement="Atk"/>
///       <Action UsingGroup="Battle" Name="Atk" LinkAni="Atk" NextAction="Stand" Length="27" BlendFrame="4"
///               NextActionFrame="0">
///         <Signal Name="Sound" StartFrame="8" EndFrame="8" Order="0" FixedFrameCheck="False">
///           <Value clipCount="1" Type="Int"/>
///           <Value clipName="Sound/Swing.ogg" Type="Object" Custom="AudioClip" Array="clipCount"/>
///         </Signal>
///       </Action>
///     </Actions>
///
/// A Signal may also have SharedSignal and SharedExSignal, whose records SharedValue and SharedExValue fill, and
/// CheckOutRange, GroupID and Nick. A value's first attribute is a field of the record (signals/Signals.h); one that
/// isn't written is 0 or empty. Its Type is
///
///     Int, Float, Bool, String
///     Vector2, Vector3, Vector4, Color   numbers with commas between them
///     AnimationCurve                     time, value and both tangents of each key
///     StringToInt                        a name; Custom is its enumeration, "QZActor.ActionState", or "A=1;B=2"
///     Object                             a path; Custom is GameObject, Texture, AudioClip, Mesh, Material or TextAsset
///
/// With Array, the name of an earlier value that gives their number, it is a list with "|" between its entries.
/// A load over frames finds only the assets that a PreloadData lists.
#pragma once

#include "battle/actions/files/ActionScript.h"

namespace game::XmlActions {

/// None unless the root is Actions or ActionList.
std::unique_ptr<ActionReader> Open(const engine::TextAsset& textAsset);
std::string Write(const ActionScript& script);

} // namespace game::XmlActions
