/*
 * Opens the settings at their control page, with the platform set to mobile before the panel
 * exists.
 */
namespace PicturesTests;
public class TmpTouch : GamePicture
{
    protected override float Seconds => 3;
    protected override async Task Open()
    {
        Define.platformType = EPlatformType.Mobile;
        var panel = await UIManager.Open<SettingsPanel>();
        panel!.OnOptionSelected(SettingsPanel.Option.Control);
    }
}
