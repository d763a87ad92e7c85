/*
 * Answers a request for help without creating the game, and otherwise reports a PlatformException
 * as plain text with exit code 1.
 */
using Engine.Platform;
using Veyra.Desktop;

if (Options.HelpFor(args) is { } help)
{
    Console.WriteLine(help);
    return 0;
}
try
{
    using var game = new DesktopGame(Options.Parse(args));
    game.Run();
    return 0;
}
catch (PlatformException missing)
{
    Console.Error.WriteLine(missing.Message);
    return 1;
}
