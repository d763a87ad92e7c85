using Veyra.Config;

namespace Veyra.Stage.Audio;

/// A line that somebody wants to say as soon as his group is silent.
public sealed class DialogueRequest(IDialogueSpeaker source, NPCdialogue config)
{
    readonly double queuedAt = Time.UnscaledNow;

    public IDialogueSpeaker Source => source;

    public int Group => config.nPCGroup;

    public int Priority => config.priority;

    /// It waits for so many milliseconds; below 1 for as long as it takes.
    public int TimeLimit => config.timeliness;

    public NPCdialogue DialogueConfig => config;

    public bool IsExpired() => TimeLimit >= 1 && (Time.UnscaledNow - queuedAt) * 1000 > TimeLimit;

    public void Play() => source.PlayDialogue(config, "Voice_Normal");
}
