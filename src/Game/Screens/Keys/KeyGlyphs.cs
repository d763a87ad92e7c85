/*
 * Gives each key or mouse picture its own widget type, which differs from the others only in the
 * widget name and view type it hands to KeyGlyph. Most need nothing more; the last three also take
 * a text for their label.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

// A table more than a set of classes: the pictures of keys and mouse buttons, which their documents draw.

public abstract class KeyGlyph(WidgetEnum name, Type view) : UIWidget
{
    /// <summary>
    /// Name and view come from the constructor and don't change afterwards, so one widget type
    /// stands for one picture.
    /// </summary>
    public override WidgetEnum Name => name;

    public override Type ViewType => view;
}

/// <summary>
/// Each row has a constructor without parameters, so it can be made through a new() constraint like
/// the one in KeyTipWidget.Refresh. Name and view in a row must belong to the same picture.
/// </summary>
public sealed class KeySpaceWidget() : KeyGlyph(WidgetEnum.KeySpaceWidget, typeof(KeySpaceWidgetView));
public sealed class KeyEnterWidget() : KeyGlyph(WidgetEnum.KeyEnterWidget, typeof(KeyEnterWidgetView));
public sealed class KeyUpWidget() : KeyGlyph(WidgetEnum.KeyUpWidget, typeof(KeyUpWidgetView));
public sealed class KeyDownWidget() : KeyGlyph(WidgetEnum.KeyDownWidget, typeof(KeyDownWidgetView));
public sealed class KeyLeftWidget() : KeyGlyph(WidgetEnum.KeyLeftWidget, typeof(KeyLeftWidgetView));
public sealed class KeyRightWidget() : KeyGlyph(WidgetEnum.KeyRightWidget, typeof(KeyRightWidgetView));
public sealed class MouseLeftWidget() : KeyGlyph(WidgetEnum.MouseLeftWidget, typeof(MouseLeftWidgetView));
public sealed class MouseRightWidget() : KeyGlyph(WidgetEnum.MouseRightWidget, typeof(MouseRightWidgetView));
public sealed class MouseScrollWidget() : KeyGlyph(WidgetEnum.MouseScrollWidget, typeof(MouseScrollWidgetView));
public sealed class MousePromptWidget() : KeyGlyph(WidgetEnum.MousePromptWidget, typeof(MousePromptWidgetView));

/// <summary>
/// Draws a key whose letter is set from outside. The view must exist before SetKeyInfo is called.
/// </summary>
public sealed class KeyLetterWidget() : KeyGlyph(WidgetEnum.KeyLetterWidget, typeof(KeyLetterWidgetView))
{
    public void SetKeyInfo(string letter) => ((KeyLetterWidgetView)_baseView!).letterLabel.text = letter;
}

/// <summary>
/// Used by KeyTipWidget, which sets the key anew on icons it already has.
/// </summary>
public sealed class KeyboardIconWidget() : KeyGlyph(WidgetEnum.KeyboardIconWidget, typeof(KeyboardIconWidgetView))
{
    public void SetKey(string key) => ((KeyboardIconWidgetView)_baseView!).keyLabel.text = key;
}

/// <summary>
/// Used by KeyGuideWidget for the key beside its text. The string goes to the label as it is.
/// </summary>
public sealed class KeyboardPromptWidget() : KeyGlyph(WidgetEnum.KeyboardPromptWidget, typeof(KeyboardPromptWidgetView))
{
    public void Init(string str) => ((KeyboardPromptWidgetView)_baseView!).actionLabelPro.value = str;
}
