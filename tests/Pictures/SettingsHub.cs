using Engine.Interface;

namespace PicturesTests;

/// The categories, and the page of the sounds.
public class SettingsHub : GamePicture
{
    protected override async Task Open()
    {
        await UIManager.Open<SettingPanel>();
        await Frame.Next();
        UIManager.RootView.Find<MButton>("btn-audio")!.onClick!();
    }
}
