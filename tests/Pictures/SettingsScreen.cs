/*
 * Opens the settings panel and switches it to the page of controls.
 */
namespace PicturesTests;

public class SettingsScreen : GamePicture
{
    protected override async Task Open()
    {
        var settings = await UIManager.Open<SettingsPanel>();
        settings!.OnOptionSelected(SettingsPanel.Option.Control);
    }
}
