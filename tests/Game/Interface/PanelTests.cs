using Engine.Interface;
using EngineTests;
using static Veyra.Base.Interface.UIEnum;

namespace GameTests.Interface;

public class PanelTests : PanelStage
{
    [Fact]
    public void Panels_open_once_in_the_right_order_and_can_be_reopened()
    {
        // Opening a panel twice at once opens it once.
        var first = UIManager.Open<MapPanel>();
        var second = UIManager.Open<MapPanel>();
        var map = stage.Wait(first);
        Assert.Same(map, stage.Wait(second));
        Assert.Equal(["open Map"], heard);
        Assert.True(map!.isShow);

        // A full-screen panel hides the HUD until it closes.
        var hud = UIManager.RootView.Find("Hud")!;
        Assert.Equal(Display.None, hud.Style.Display);
        UIManager.Close(PanelEnum.Map).Forget();
        Assert.Equal(Display.Flex, hud.Style.Display);
        Assert.False(UIManager.TryGetPanel<MapPanel>(PanelEnum.Map, out _));
        Assert.NotSame(map, stage.Wait(UIManager.Open<MapPanel>()));

        // A panel that is closed before it has loaded leaves nothing behind.
        var late = UIManager.Open<CashPanel>();
        UIManager.Close(PanelEnum.Cash).Forget();
        var again = UIManager.Open<CashPanel>();
        Assert.Null(stage.Wait(late));
        var cash = stage.Wait(again);
        Assert.NotNull(cash);
        Assert.Single(UIManager.RootView.Find("Pop")!.Children);

        // Neither does one that is closed while it creates its widgets.
        heard.Clear();
        var slow = UIManager.Open<SkipPanel>();
        while (heard.Count == 0)
            stage.Step();
        UIManager.Close(PanelEnum.Skip).Forget();
        Assert.Null(stage.Wait(slow));
        Assert.Equal(["opening", "cleared"], heard);

        // A panel of a lower order lies below, even if it opens later.
        var title = stage.Wait(UIManager.Open<BackTitlePanel>());
        Assert.Equal([title!.RootElement!, cash!.RootElement!], UIManager.RootView.Find("Pop")!.Children);

        // A panel without a file opens as null instead of waiting for ever.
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
        // Closing the lower panel doesn't affect the one in front.
        UIManager.Close(below).Forget();
        Assert.Same(front, UIManager.GetStackTopPanel(UIRoot.Phone));
        Assert.True(front.isShow);
    }

    [Fact]
    public void A_panel_stops_listening_when_it_closes()
    {
        var panel = stage.Wait(UIManager.Open<MapPanel>())!;
        panel.Listen(MapEvents.MapLoaded, () => heard.Add("while shown"));
        panel.Listening = () => panel.Listen(MapEvents.MapLoaded, () => heard.Add("again"));
        heard.Clear();
        EventManager.SendEvent(MapEvents.MapLoaded);
        panel.Hide().Forget();
        EventManager.SendEvent(MapEvents.MapLoaded);
        panel.Show().Forget();
        EventManager.SendEvent(MapEvents.MapLoaded);
        Assert.Equal(["opened", "while shown", "opened", "opened", "again"], heard);

        UIManager.Close(PanelEnum.Map).Forget();
        heard.Clear();
        // A listener that is added after the panel has closed is never called.
        panel.Listen(MapEvents.MapLoaded, () => heard.Add("late"));
        EventManager.SendEvent(MapEvents.MapLoaded);
        Assert.Empty(heard);
    }

    [Fact]
    public void A_failing_panel_does_not_stop_others()
    {
        var map = stage.Wait(UIManager.Open<MapPanel>())!;
        var cash = stage.Wait(UIManager.Open<CashPanel>())!;
        var updates = 0;
        map.Updated = cash.Updated = () => throw new InvalidDataException($"The {++updates}th update fails.");
        stage.Step();
        Assert.Equal(2, updates);
        UIManager.Close(map).Forget();
        UIManager.Close(cash).Forget();
        stage.Step();
    }
}
