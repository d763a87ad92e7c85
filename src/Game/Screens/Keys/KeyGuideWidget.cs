/*
 * Shows a text and, beside it, a key drawn by a nested KeyboardPromptWidget. The prompt is made in
 * OnCreate and filled and attached in Init.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// One key of the bottom bar, with what it does.
public sealed class KeyGuideWidget : UIWidget
{
    KeyboardPromptWidget? promptWidget;

    public override WidgetEnum Name => WidgetEnum.KeyGuideWidget;

    public override Type ViewType => typeof(KeyGuideWidgetView);

    KeyGuideWidgetView View => (KeyGuideWidgetView)_baseView!;

    public void Init(string keyStr, string tipStr)
    {
        View.actionLabelPro.value = tipStr;
        // Without a prompt the text still stands alone.
        if (promptWidget?.RootElement is not { } root)
            return;
        promptWidget.Init(keyStr);
        View.promptGroup.Add(root);
    }

    protected override Task OnCreate()
    {
        // Made synchronously, so that Init can use it as soon as OnCreate is done.
        promptWidget = UIManager.CreateWidgetSync<KeyboardPromptWidget>();
        return Task.CompletedTask;
    }

    protected override void OnClear() => promptWidget?.Clear();
}
