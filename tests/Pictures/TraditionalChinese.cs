namespace PicturesTests;

/// Letters have the forms that people in Taiwan and Hong Kong know.
public class TraditionalChinese : GamePicture
{
    protected override async Task Open()
    {
        LocalizationManager.SetGameLanguage(EGameLanguage.TraditionalChinese);
        var settings = await UIManager.Open<SettingsPanel>();
        settings!.OnOptionSelected(SettingsPanel.Option.Control);
    }
}
