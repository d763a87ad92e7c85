/*
 * Declares the track types, whose BindingType helps TimelineComp.Play choose what to bind: tracks
 * that derive from SceneObjectTrack share one type, while those directly under TimelineTrack keep
 * the inherited one unless they override it.
 */
using Engine.Animation;
using Engine.Cameras;

namespace Veyra.World.Animation;

// The tracks of the game's timelines. A track only defines the type of object that its clips work on.

public sealed class AnimLayerTrack : TimelineTrack { public override Type BindingType => typeof(Controller); }
/// <summary>
/// TimelineComp.Play finds the camera track by the name "Camera", not by this class.
/// </summary>
public sealed class CameraTrack : TimelineTrack { public override Type BindingType => typeof(CameraBrain); }
public sealed class AnimatorControllerTrack : SceneObjectTrack;
public sealed class BindingTrack : SceneObjectTrack;
public sealed class ComponentControlTrack : SceneObjectTrack;
public sealed class CutsceneFunctionTrack : TimelineTrack;
public sealed class DrivingEventTrack : SceneObjectTrack;
public sealed class EffectTrack : SceneObjectTrack;
public sealed class EventTrack : TimelineTrack;
public sealed class KeyFrameEventTrack : SceneObjectTrack;
public sealed class MeleeEventTrack : SceneObjectTrack;
public sealed class PlaySoundWithInteractObjTrack : TimelineTrack;
public sealed class PostProcessTrack : TimelineTrack;
public sealed class SoundTrack : TimelineTrack;
public sealed class SubtitleAudioTrack : TimelineTrack;
public sealed class TimeControlTrack : SceneObjectTrack;
public sealed class TimelineEventTrack : SceneObjectTrack;
public sealed class TransformControlTrack : SceneObjectTrack;
public sealed class UIControlTrack : TimelineTrack;

public abstract class SceneObjectTrack : TimelineTrack
{
    /// <summary>
    /// TimelineComp.Play compares this type for equality and then binds the character's own object,
    /// unless the track's name, "Player" or "Target", was matched first.
    /// </summary>
    public override Type BindingType => typeof(SceneObject);
}
