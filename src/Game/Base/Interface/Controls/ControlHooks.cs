using Engine.Interface;

namespace Veyra.Base.Interface;

/// Gives the controls what they need of the game: texts, fonts, widgets.
public static class ControlHooks
{
    public static void Bind()
    {
        MLabel.GetStringFunc = MLabelPro.GetStringFunc = LocalizationManager.GetString;
        MLabel.GetFontAssetFunc = MLabelPro.GetFontAssetFunc = MTextField.GetFontAssetFunc = LocalizationManager.GetFontAsset;
        MScrollView.CreateWidgetFunc = static async type => await UIManager.CreateWidget(type);
    }
}
