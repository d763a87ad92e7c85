using Engine.Interface;

namespace PicturesTests;

/// <summary>The categories of the settings, and the page of the sounds.</summary>
public class SettingsHub : GamePicture
{
    protected override async Task Open()
    {
        await UIManager.Open<SettingPanel>();
        await Frame.Next();
        UIManager.RootView.Find<MButton>("btn-audio")!.onClick!();
    }
}
