namespace Veyra.Play.Activities;

/// A few lines that somebody says, and what one can ask him then. Who has no more questions leaves.
public sealed class Talk
{
    public string[] Lines = [];

    /// What the player says, with the name of the talk that answers it.
    public Dictionary<string, string> Choices = [];
}
