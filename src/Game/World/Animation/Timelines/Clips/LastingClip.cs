using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>Base of clips that continue while the timeline is paused. They end with the clip, or when the timeline stops.</summary>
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

    /// <summary>
    /// Ends the clip if the timeline was stopped or continues elsewhere. A paused timeline keeps its time; a stopped one is back at 0.
    /// </summary>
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
