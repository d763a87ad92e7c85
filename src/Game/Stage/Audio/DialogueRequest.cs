using Veyra.Config;

namespace Veyra.Stage.Audio;

/// <summary>A line of a character that waits until the other characters of the group are silent.</summary>
public sealed class DialogueRequest(IDialogueSpeaker source, NPCdialogue config)
{
    readonly double queuedAt = Time.UnscaledNow;

    public IDialogueSpeaker Source => source;

    public int Group => config.nPCGroup;

    public int Priority => config.priority;

    /// <summary>Milliseconds after which the line expires. Values below 1 mean never.</summary>
    public int TimeLimit => config.timeliness;

    public NPCdialogue DialogueConfig => config;

    public bool IsExpired() => TimeLimit >= 1 && (Time.UnscaledNow - queuedAt) * 1000 > TimeLimit;

    public void Play() => source.PlayDialogue(config, "Voice_Normal");
}
