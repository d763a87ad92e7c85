namespace Veyra.Play.Activities;

/// <summary>Some lines of a character, and the questions that the player can then ask. If there are none, the conversation ends.</summary>
public sealed class Talk
{
    public string[] Lines = [];

    /// <summary>The player's questions, with the names of the talks that answer them.</summary>
    public Dictionary<string, string> Choices = [];
}
