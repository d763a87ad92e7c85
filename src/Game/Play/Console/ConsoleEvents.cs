namespace Veyra.Play.Console;

public static class ConsoleEvents
{
    /// Does what the console's field says.
    public static readonly Event ConfirmGM = new("ConfirmGM");
}
