namespace Veyra.Play.Console;

public static class ConsoleEvents
{
    /// <summary>Runs the command in the console's text field.</summary>
    public static readonly Event ConfirmGM = new("ConfirmGM");
}
