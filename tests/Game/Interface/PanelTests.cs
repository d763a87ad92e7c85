using Engine;
using Engine.Interface;
using EngineTests;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using static Veyra.Framework.UI.UIEnum;

namespace GameTests.Interface;

public class PanelTests
{
    const string Index = """
        [{ "name": "Test", "panels": [
            { "name": "Map", "layer": "Full", "order": 10, "folder": "Test" },
            { "name": "Cash", "layer": "Pop", "order": 20, "folder": "Test" },
            { "name": "BackTitle", "layer": 2, "order": 10, "folder": "Test" },
            { "name": "Mail", "layer": "Full", "folder": "Nowhere" },
            { "name": "PhoneTeam", "root": "Phone", "showMode": "Stack", "folder": "Test" },
            { "name": "PhoneDesktop", "root": "Phone", "showMode": "Stack", "folder": "Test" }],
          "widgets": [] }]
        """;

    readonly InterfaceStage stage = new();
    readonly List<string> heard = [];

    public PanelTests()
    {
        Log.Written += (_, _, _) => { };
        stage.Assets.Add(UIPath.UIInfoPath, "text", Index);
        stage.Assets.Add("UI/Common.css", "text", "");
        foreach (var name in new[] { "Map", "Cash", "BackTitle", "PhoneTeam", "PhoneDesktop" })
            stage.Assets.Add($"UI/Group_PC/Test/{name}.uxml", "text", "<Layout><Element name='canvas-test'/></Layout>");
        stage.Wait(EventManager.CreateInstance());
        stage.Wait(UIManager.CreateInstance());
        EventManager.Subscribe(EventId.PanelOpen, (string name) => heard.Add($"open {name}"));
        EventManager.Subscribe(EventId.PanelClosed, (string name) => heard.Add($"closed {name}"));
    }

    [Fact]
    public void Panels_open_once_in_their_order_and_can_be_opened_again_after_any_end()
    {
        // Two openings at once are one.
        var (first, second) = (UIManager.Open<MapPanel>(), UIManager.Open<MapPanel>());
        var map = stage.Wait(first);
        Assert.Same(map, stage.Wait(second));
        Assert.Equal(["open Map"], heard);
        Assert.True(map!.isShow);

        // A full screen hides the HUD until it has gone.
        var hud = UIManager.RootView.Find("Hud")!;
        Assert.Equal(Display.None, hud.Style.Display);
        UIManager.Close(PanelEnum.Map).Forget();
        Assert.Equal(Display.Flex, hud.Style.Display);
        Assert.False(UIManager.TryGetPanel<MapPanel>(PanelEnum.Map, out _));
        Assert.NotSame(map, stage.Wait(UIManager.Open<MapPanel>()));

        // Closed before it was there, nothing of it stays.
        var late = UIManager.Open<CashPanel>();
        UIManager.Close(PanelEnum.Cash).Forget();
        var again = UIManager.Open<CashPanel>();
        Assert.Null(stage.Wait(late));
        var cash = stage.Wait(again);
        Assert.NotNull(cash);
        Assert.Single(UIManager.RootView.Find("Pop")!.Children);

        // A lower order lies below, whenever it came.
        var title = stage.Wait(UIManager.Open<BackTitlePanel>());
        Assert.Equal([title!.RootElement!, cash!.RootElement!], UIManager.RootView.Find("Pop")!.Children);

        // Without a file there is no panel, and nobody waits for ever.
        Assert.Null(stage.Wait(UIManager.Open<MailPanel>()));
        stage.Assets.Add("UI/Group_PC/Nowhere/Mail.uxml", "text", "<Layout/>");
        Assert.NotNull(stage.Wait(UIManager.Open<MailPanel>()));
    }

    [Fact]
    public void The_panel_in_front_freezes_those_below()
    {
        var below = stage.Wait(UIManager.Open<PhoneTeamPanel>())!;
        var front = stage.Wait(UIManager.Open<PhoneDesktopPanel>())!;
        Assert.Equal((true, false, 2), (below.IsFrozen, front.IsFrozen, UIManager.PhonePanelCount));
        // Closed from below, it leaves the one in front alone.
        UIManager.Close(below).Forget();
        Assert.Same(front, UIManager.GetStackTopPanel(UIRoot.Phone));
        Assert.True(front.isShow);
    }

    class TestPanel : UIPanel
    {
        public override PanelEnum Name => Enum.Parse<PanelEnum>(GetType().Name[..^"Panel".Length]);
        public override Type ViewType => typeof(UIView);
        public bool IsFrozen => _isFreezing;
    }

    sealed class MapPanel : TestPanel;
    sealed class CashPanel : TestPanel;
    sealed class BackTitlePanel : TestPanel;
    sealed class MailPanel : TestPanel;
    sealed class PhoneTeamPanel : TestPanel;
    sealed class PhoneDesktopPanel : TestPanel;
}
