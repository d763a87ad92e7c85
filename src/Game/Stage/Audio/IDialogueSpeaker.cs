using Veyra.Config;

namespace Veyra.Stage.Audio;

/// Somebody who says lines. He tells the dialogue queue when one has ended.
public interface IDialogueSpeaker
{
    /// He is there, and alive.
    bool CanSpeak { get; }

    /// <summary>He is in the middle of a line.</summary>
    bool IsSpeaking { get; }

    void PlayDialogue(NPCdialogue dialogue, string voiceType);
}
