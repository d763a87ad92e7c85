using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>Connects the controls to the game's texts, fonts and widgets.</summary>
public static class ControlHooks
{
    public static void Bind()
    {
        MLabel.GetStringFunc = MLabelPro.GetStringFunc = LocalizationManager.GetString;
        MLabel.GetFontAssetFunc = MLabelPro.GetFontAssetFunc = MTextField.GetFontAssetFunc = LocalizationManager.GetFontAsset;
        MScrollView.CreateWidgetFunc = static async type => await UIManager.CreateWidget(type);
    }
}
