/*
 * Shows a text and hides it when its time has run out; subclasses supply the view and write the
 * text into it.
 */
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// A text for ten seconds.
public abstract class HudGuideWidget : UIWidget
{
    const float Life = 10;

    float _time;

    public override WidgetEnum Name => WidgetEnum.None;

    public void SetOperationGuide(string content)
    {
        SetText(content);
        _time = Life;
        RootElement!.Style.Display = Display.Flex;
    }

    protected abstract void SetText(string content);

    protected override void OnUpdate(float deltaTime)
    {
        // A new text restarts the count. Once it has run out, the first test keeps the style from
        // being written every frame.
        if (_time > 0 && (_time -= deltaTime) <= 0)
            RootElement!.Style.Display = Display.None;
    }
}
