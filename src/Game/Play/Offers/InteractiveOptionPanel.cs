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
        Group.IsShown = true;
    }

    public void ExitInteract()
    {
        Group.IsShown = false;
        StopListening();
        interactiveOptionWidget?.ExitInteract();
    }

    protected override async Task OnOpen()
    {
        Group.IsShown = false;
        interactiveOptionWidget = await UIManager.CreateWidget<InteractiveOptionWidget>();
        if (interactiveOptionWidget?.RootElement is { } root)
            Group.Add(root);
    }

    protected override void OnClose() => ExitInteract();

    protected override void OnClear() => interactiveOptionWidget?.Clear();
}
