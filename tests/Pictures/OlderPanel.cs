using Engine.Interface;
using RUI;

namespace PicturesTests;

/// <summary>The testers' panel of the older interface: shown, pressed, closed by each of its groups, and opened again.</summary>
public class OlderPanel : GamePicture
{
    protected override async Task Open()
    {
        for (var i = 0; i < 2; i++)
        {
            UI.OpenPanel(RUI.PanelEnum.TestPanel);
            while (UI.GetPanel(RUI.PanelEnum.TestPanel) == null)
                await Frame.Next();
            if (i == 1)
                return;
            var panel = UI.GetPanel(RUI.PanelEnum.TestPanel)!;
            var view = panel.Get<TestPanelView>()!;
            view.Second!.Get<TestGroupView>()!.Cancel!.onClick.Invoke(null!);
            Xunit.Assert.Null(UI.GetPanel(RUI.PanelEnum.TestPanel));
            await Frame.Next();
            Xunit.Assert.Null(panel.Element.Parent);
        }
    }
}
