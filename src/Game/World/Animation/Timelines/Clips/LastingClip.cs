using Engine.Animation;

namespace Veyra.World.Animation;

/// Something that a pause of the timeline doesn't interrupt. It ends with the clip, or when the timeline stops.
public abstract class LastingClip(TimelinePlayer player) : TimelineBehaviour
{
    bool isActive, isOn;

    public sealed override void OnClipStart()
    {
        isActive = true;
        if (isOn)
            return;
        isOn = true;
        Begin();
    }

    public sealed override void OnClipEnd()
    {
        isActive = false;
        if (player.IsPlaying)
            Finish();
        else
            FinishUnlessPaused().Forget();
    }

    protected abstract void Begin();

    protected abstract void End();

    /// A pause keeps the time, a stop goes back to the start. Who goes on may do so elsewhere.
    async Task FinishUnlessPaused()
    {
        do
            await Frame.Next();
        while (!player.IsDestroyed && !player.IsPlaying && player.Time > 0);
        if (!player.IsDestroyed && player.IsPlaying)
            await Frame.Next();
        if (!isActive)
            Finish();
    }

    void Finish()
    {
        if (isOn)
            End();
        isOn = false;
    }
}
