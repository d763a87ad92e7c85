namespace Veyra.Play.Console;

public static class ConsoleEvents
{
    /// <summary>Asks the console to run the text in its field.</summary>
    public static readonly Event ConfirmGM = new("ConfirmGM");
}
