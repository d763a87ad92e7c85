using Engine.Animation;
using Engine.Cameras;

namespace Veyra.World.Animation;

/// <summary>
/// Shows the view of one of the scene's cameras. The player's own view returns at the end of the clip, or when the timeline stops.
/// </summary>
public sealed class CameraShotAsset : TimelineClipAsset
{
    const int AboveAll = 1000;

    /// <summary>Name under which the timeline references the camera.</summary>
    public string camera = "";

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new Shot(player, camera);

    sealed class Shot(TimelinePlayer player, string name) : TimelineBehaviour
    {
        VirtualCamera? live;
        (bool IsActive, bool IsEnabled, int Priority) before;
        bool isOver;

        public override void OnClipStart() => isOver = false;

        public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime)
        {
            // Ends the shot at its last frame, even if the timeline holds that frame.
            if (time >= duration)
                OnClipEnd();
            else if (live == null && !isOver && bound is CameraBrain && player.Reference<VirtualCamera>(name) is { } camera)
            {
                before = (camera.Object.IsActive, camera.IsEnabled, camera.Priority);
                camera.Priority = AboveAll;
                camera.IsEnabled = true;
                camera.Object.IsActive = true;
                live = camera;
            }
        }

        public override void OnClipEnd()
        {
            isOver = true;
            if (live.Alive() is { } camera)
            {
                camera.Priority = before.Priority;
                camera.IsEnabled = before.IsEnabled;
                camera.Object.IsActive = before.IsActive;
            }
            live = null;
        }
    }
}
