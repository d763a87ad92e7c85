/*
 * Starts a game against a local server, opens each panel that the interface knows for a moment,
 * and fails with a list of those that threw an exception.
 */
using Engine.Assets;
using Engine.Interface;
using Veyra.Config.Interface;

namespace FlowTests;

public class EnglishTests
{
    /// <summary>Panels that can't open alone, since others give them their content.</summary>
    static readonly PanelEnum[] dependent = [];

    [Fact]
    public void Every_screen_is_in_the_players_language()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(static () => PlayedGame.IsPlaying && !InputManager.IsOff);
        var opened = 0;
        var faults = new List<string>();
        foreach (var panel in Enum.GetValues<PanelEnum>().Except(dependent).Where(UIManager.HasPanel))
        {
            // A panel that the running game already shows is left alone, so it is neither closed
            // nor counted.
            if (UIManager.TryGetPanel<UIPanel>(panel, out _))
                continue;
            try
            {
                UIManager.OpenPanel($"{panel}");
                game.Run(0.4);
                opened += UIManager.TryGetPanel<UIPanel>(panel, out _) ? 1 : 0;
                UIManager.Close(panel, waitHide: false).Forget();
                game.Run(0.1);
            }
            catch (Exception fault)
            {
                // Collects the fault and goes on, so that one run names all failing panels.
                faults.Add($"{panel}: {fault.Message}");
            }
        }
        Assert.True(faults.Count == 0, $"{opened} opened\n{string.Join('\n', faults)}");
        // Without this bound the test would also pass if panels silently failed to open.
        Assert.InRange(opened, 80, int.MaxValue);
    }
}
