/*
 * Plays the content folder named by the variable CONTENT through GappyAssets, which gets the name
 * in GAP, and prints one line: PLAYS if the player arrives, NAMED if the message contains that
 * name, otherwise OTHER with the message.
 */
using Engine.Assets;
using Veyra.NetModule;

namespace FlowTests;

public class ScratchTests
{
    [Fact]
    public void One()
    {
        var gap = Environment.GetEnvironmentVariable("GAP")!;
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var content = new GappyAssets(new ContentFolder(Environment.GetEnvironmentVariable("CONTENT")!), gap);
        var game = new PlayedGame(content);
        var arrived = game.GoOnToMessage(out var message);
        if (arrived)
            game.Run(4);
        Console.WriteLine($"RESULT {gap} {(arrived ? "PLAYS" : message.Contains(gap) ? "NAMED" : "OTHER: " + message.ReplaceLineEndings(" / "))}");
    }
}
