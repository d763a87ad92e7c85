using Veyra.Config;

namespace Veyra.Stage.Audio;

/// <summary>A character that speaks lines. It must notify the dialogue queue at the end of each line.</summary>
public interface IDialogueSpeaker
{
    /// <summary>Whether the character exists and is alive.</summary>
    bool CanSpeak { get; }

    /// <summary>Whether the character is speaking a line.</summary>
    bool IsSpeaking { get; }

    void PlayDialogue(NPCdialogue dialogue, string voiceType);
}
