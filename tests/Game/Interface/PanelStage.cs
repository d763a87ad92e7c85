/*
 * Gives the panel tests a running interface with a small index of panels and a record of what
 * happens to them. The constructor stores the index and layouts before it starts the event and
 * interface managers, then subscribes to the opening and closing of panels. Those handlers and
 * some of the panel classes write into one static list, which the cases compare. Dispose takes the
 * managers and subscriptions down again.
 */
using EngineTests;

namespace GameTests.Interface;

/// <summary>Opens the interface manager with a few empty panels.</summary>
public abstract class PanelStage : IDisposable
{
    /// <summary>
    /// Mail's folder gets no layout here, so that a case can open a panel whose file is absent. A
    /// layer may be given as a name or a number.
    /// </summary>
    const string Index = """
        [{ "name": "Test", "panels": [
            { "name": "Map", "layer": "Full", "order": 10, "folder": "Test" },
            { "name": "Cash", "layer": "Pop", "order": 20, "folder": "Test" },
            { "name": "BackTitle", "layer": 2, "order": 10, "folder": "Test" },
            { "name": "Skip", "layer": "Pop", "order": 30, "folder": "Test" },
            { "name": "Mail", "layer": "Full", "folder": "Nowhere" },
            { "name": "PhoneTeam", "root": "Phone", "showMode": "Stack", "folder": "Test" },
            { "name": "PhoneDesktop", "root": "Phone", "showMode": "Stack", "folder": "Test" }],
          "widgets": [] }]
        """;

    private protected readonly InterfaceStage stage = new();
    protected static readonly List<string> heard = [];

    protected PanelStage()
    {
        Log.Written += (_, _, _) => { };
        stage.Assets.Add(UIPath.UIInfoPath, "text", Index);
        stage.Assets.Add("UI/Common.css", "text", "");
        foreach (var name in new[] { "Map", "Cash", "BackTitle", "Skip", "PhoneTeam", "PhoneDesktop" })
            stage.Assets.Add($"UI/Group_PC/Test/{name}.uxml", "text", "<Layout><Element name='canvas-test'/></Layout>");
        stage.Wait(EventManager.CreateInstance());
        stage.Wait(UIManager.CreateInstance());
        // The list is static and outlives a case, so entries of an earlier one are dropped.
        heard.Clear();
        EventManager.Subscribe(InterfaceEvents.PanelOpen, (string name) => heard.Add($"open {name}"));
        EventManager.Subscribe(InterfaceEvents.PanelClosed, (string name) => heard.Add($"closed {name}"));
    }

    /// <summary>Removes everything, so that the next case starts empty.</summary>
    public void Dispose()
    {
        // Destroying the centre's object shuts down the managers it holds. The subscriptions are
        // cleared separately.
        ManagerCenter.CreateInstance().Object.DestroyNow();
        EventManager.Clear();
    }

    protected class TestPanel : UIPanel<UIView>
    {
        public bool IsFrozen => isFreezing;

        public Action? Updated;

        protected override void OnUpdate(float deltaTime) => Updated?.Invoke();
    }

    protected sealed class MapPanel : TestPanel
    {
        public Action? Listening;

        protected override Task OnOpen()
        {
            // Added at opening and not at showing, this listener still hears events while the
            // panel is hidden.
            Listen(MapEvents.MapLoaded, () => heard.Add("opened"));
            return Task.CompletedTask;
        }

        protected override Task OnShow()
        {
            Listening?.Invoke();
            return Task.CompletedTask;
        }
    }

    /// <summary>A panel that needs a frame to open.</summary>
    protected sealed class SkipPanel : TestPanel
    {
        protected override async Task OnOpen()
        {
            heard.Add("opening");
            // The opening stays unfinished until the next frame, so a case can close the panel in
            // between.
            await Frame.Next();
        }

        protected override void OnClear() => heard.Add("cleared");
    }

    protected sealed class CashPanel : TestPanel;
    protected sealed class BackTitlePanel : TestPanel;
    protected sealed class MailPanel : TestPanel;
    protected sealed class PhoneTeamPanel : TestPanel;
    protected sealed class PhoneDesktopPanel : TestPanel;
}
