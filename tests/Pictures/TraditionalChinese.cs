namespace PicturesTests;

/// <summary>The settings in traditional Chinese: letters have the forms that are used in Taiwan and Hong Kong.</summary>
public class TraditionalChinese : GamePicture
{
    protected override async Task Open()
    {
        LocalizationManager.SetGameLanguage(EGameLanguage.TraditionalChinese);
        var settings = await UIManager.Open<SettingsPanel>();
        settings!.OnOptionSelected(SettingsPanel.Option.Control);
    }
}
