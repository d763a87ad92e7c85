namespace Veyra.Base.Input;

/// <summary>What an input mode belongs to. Modes of a higher level are above all others, however late those are entered.</summary>
public enum InputLevel
{
    /// <summary>The player's body and situation. No key of theirs acts behind an open screen.</summary>
    Body,

    /// <summary>An open screen, or anything else that owns its modes.</summary>
    Screen,

    /// <summary>A question, which keeps its keys when a screen opens over it.</summary>
    Question,

    /// <summary>A lost connection. Whatever is open has its keys again when the connection is restored.</summary>
    Outage,
}
