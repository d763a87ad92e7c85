using Engine;
using EngineTests;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;

namespace GameTests.Interface;

/// The manager with a few panels that have nothing in them.
public abstract class PanelStage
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

    private protected readonly InterfaceStage stage = new();
    protected readonly List<string> heard = [];

    protected PanelStage()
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

    protected class TestPanel : UIPanel
    {
        public override PanelEnum Name => Enum.Parse<PanelEnum>(GetType().Name[..^"Panel".Length]);
        public override Type ViewType => typeof(UIView);
        public bool IsFrozen => _isFreezing;

        public Action? Updated;

        protected override void OnUpdate(float deltaTime) => Updated?.Invoke();
    }

    protected sealed class MapPanel : TestPanel;
    protected sealed class CashPanel : TestPanel;
    protected sealed class BackTitlePanel : TestPanel;
    protected sealed class MailPanel : TestPanel;
    protected sealed class PhoneTeamPanel : TestPanel;
    protected sealed class PhoneDesktopPanel : TestPanel;
}
