/*
 * Offers a single action through a button and through the interaction key. EnterInteract hands the
 * same callback to the widget and to the input event and shows the group; ExitInteract undoes all
 * three. _actionCallBack remembers what was subscribed, so that exactly this delegate can be
 * unsubscribed later.
 */
using Engine.Interface;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// One button for the thing that the player stands at. The interaction key does the same.
public sealed class InteractiveOptionPanel : UIPanel
{
    InteractiveOptionWidget? _interactiveOptionWidget;
    Action? _actionCallBack;

    public override PanelEnum Name => PanelEnum.InteractiveOption;

    public override Type ViewType => typeof(InteractiveOptionView);

    Element Group => ((InteractiveOptionView)_baseView!).interactiveOptionGroup;

    /// Takes the place of an earlier one.
    public void EnterInteract(Action actionCallBack)
    {
        // Must run before the field is overwritten, or the earlier callback would stay subscribed
        // to the key with nothing left to name it.
        ExitInteract();
        _actionCallBack = actionCallBack;
        _interactiveOptionWidget?.EnterInteract(actionCallBack);
        InputManager.InputEvent.Subscribe(InputEventId.Interaction, actionCallBack);
        Group.Style.Display = Display.Flex;
    }

    public void ExitInteract()
    {
        Group.Style.Display = Display.None;
        if (_actionCallBack != null)
            InputManager.InputEvent.Unsubscribe(InputEventId.Interaction, _actionCallBack);
        _interactiveOptionWidget?.ExitInteract();
        // Cleared only after the unsubscribing, which needs it. A second call then finds null and
        // merely hides the group again.
        _actionCallBack = null;
    }

    protected override async Task OnOpen()
    {
        Group.Style.Display = Display.None;
        _interactiveOptionWidget = await UIManager.CreateWidget<InteractiveOptionWidget>();
        if (_interactiveOptionWidget?.RootElement is { } root)
            Group.Add(root);
    }

    /// <summary>
    /// Closing ends the offer too, so the key doesn't go on calling the callback of a closed panel.
    /// </summary>
    protected override void OnClose() => ExitInteract();

    protected override void OnClear() => _interactiveOptionWidget?.Clear();
}
