using Engine.Interface;

namespace Veyra.Play.Offers;

/// <summary>Shows a button for the object that the player stands at. The interaction key has the same effect.</summary>
public sealed class InteractiveOptionPanel : UIPanel<InteractiveOptionView>
{
    InteractiveOptionWidget? interactiveOptionWidget;

    Element Group => View.interactiveOptionGroup;

    /// <summary>Shows the button in place of the previous one.</summary>
    public void EnterInteract(Action actionCallBack)
    {
        ExitInteract();
        interactiveOptionWidget?.EnterInteract(actionCallBack);
        ListenInput(InputEventId.Interaction, actionCallBack);
        Group.Style.Display = Display.Flex;
    }

    public void ExitInteract()
    {
        Group.Style.Display = Display.None;
        StopListening();
        interactiveOptionWidget?.ExitInteract();
    }

    protected override async Task OnOpen()
    {
        Group.Style.Display = Display.None;
        interactiveOptionWidget = await UIManager.CreateWidget<InteractiveOptionWidget>();
        if (interactiveOptionWidget?.RootElement is { } root)
            Group.Add(root);
    }

    protected override void OnClose() => ExitInteract();

    protected override void OnClear() => interactiveOptionWidget?.Clear();
}
