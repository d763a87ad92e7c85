namespace Veyra.Play.Offers;

public sealed class InteractiveProgressWidget : UIWidget<InteractiveProgressWidgetView>
{
    public void SetProgress(float progress) => View.progressDiamondProgress.SetValue(progress);

    /// <summary>Sets the icon. Null or empty keeps the one from the document.</summary>
    public void SetIcon(string? iconAssetPath)
    {
        if (!string.IsNullOrEmpty(iconAssetPath))
            MuiUtil.ShowPicture(View.interactiveGatherIconVector, iconAssetPath).Forget();
    }
}
