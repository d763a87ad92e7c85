using RUI;

namespace PicturesTests;

/// <summary>
/// The second panel of the older kind, with its list scrolled to the end and its second toggle on; its buttons come from a template
/// of their own.
/// </summary>
public class OlderControls : GamePicture
{
    protected override async Task Open()
    {
        UI.OpenPanel(RUI.PanelEnum.Test2Panel);
        while (UI.GetPanel(RUI.PanelEnum.Test2Panel) == null)
            await Frame.Next();
        var panel = UI.GetPanel(RUI.PanelEnum.Test2Panel)!;
        Xunit.Assert.NotNull(panel.Object.GetInChildren<TestGroup>());
        await Frame.Next();
        var toggles = new List<RToggle>();
        panel.Object.GetAllInChildren(toggles);
        ((Veyra.Base.Interface.MToggle)toggles[1].Element).Set(true, sendEvent: true);
        Xunit.Assert.Equal([false, true, false], toggles.Select(static toggle => ((Veyra.Base.Interface.MToggle)toggle.Element).IsOn));
        ((Engine.Interface.Slider)panel.Get<Test2PanelView>()!.Bar!.Element).Value = 1;
    }
}
