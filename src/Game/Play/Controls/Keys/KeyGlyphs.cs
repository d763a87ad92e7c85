/*
 * Gives each picture a widget type of its own, so that one can be created from its type alone, as
 * KeyActionWidget does with its table. The widgets that show text get it from their caller after
 * they are created.
 */
namespace Veyra.Play.Controls;

// Pictures of keys and mouse buttons. They share a file because these widgets have no code of their own, only a layout.

public sealed class KeySpaceWidget : UIWidget<KeySpaceWidgetView>;
public sealed class KeyEnterWidget : UIWidget<KeyEnterWidgetView>;
public sealed class KeyUpWidget : UIWidget<KeyUpWidgetView>;
public sealed class KeyDownWidget : UIWidget<KeyDownWidgetView>;
public sealed class KeyLeftWidget : UIWidget<KeyLeftWidgetView>;
public sealed class KeyRightWidget : UIWidget<KeyRightWidgetView>;
public sealed class MouseLeftWidget : UIWidget<MouseLeftWidgetView>;
public sealed class MouseRightWidget : UIWidget<MouseRightWidgetView>;
public sealed class MouseScrollWidget : UIWidget<MouseScrollWidgetView>;
public sealed class MousePromptWidget : UIWidget<MousePromptWidgetView>;

public sealed class KeyLetterWidget : UIWidget<KeyLetterWidgetView>
{
    /// <summary>
    /// KeyActionWidget passes the text that KeyCaps.Of returns for one letter, so a guide with two
    /// letters uses two of these widgets.
    /// </summary>
    public void SetKeyInfo(string letter) => View.letterLabel.text = letter;
}

public sealed class KeyboardIconWidget : UIWidget<KeyboardIconWidgetView>
{
    public void SetKey(string key) => View.keyLabel.text = key;
}

public sealed class KeyboardPromptWidget : UIWidget<KeyboardPromptWidgetView>
{
    public void Init(string str) => View.actionLabelPro.value = str;
}
