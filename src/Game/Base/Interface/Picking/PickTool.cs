/*
 * Turns mouse input into calls on one PickSession. Elements are registered with their pick
 * instances, and Tick, meant to run once per frame, either looks for the start of a drag or
 * carries the item in progress. Both paths use TryPick to find the instance under the mouse. The
 * session holds source and target, while this class keeps only the state of a press that hasn't
 * become a drag yet.
 */
using Engine.Input;
using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>
/// Lets the player move items between elements with the mouse, either by dragging or by clicking on the source and on the target.
/// </summary>
public sealed class PickTool
{
    /// <summary>Minimum movement in pixels. Shorter movements count as a click.</summary>
    const float StartPickMouseMoveDelta = 20;

    readonly Dictionary<Element, IPickInstance> pickInstanceMap = [];
    readonly PickSession pickSession = new();
    readonly List<Element> cachedPicks = [];
    bool enabled = true;
    float mouseMoveDelta;
    IPickInstance? startPickInstance;

    public bool IsPicking => pickSession.IsPicking;

    public void Register(Element element, IPickInstance pickInstance) => pickInstanceMap[element] = pickInstance;

    /// <summary>
    /// This doesn't end a session that uses the instance; CancelSessionWithPickInstance does.
    /// </summary>
    public void Unregister(Element element) => pickInstanceMap.Remove(element);

    public bool TryGetPickInstance(Element element, out IPickInstance? pickInstance) =>
        pickInstanceMap.TryGetValue(element, out pickInstance);

    public void Enable() => enabled = true;

    public void Disable()
    {
        enabled = false;
        CancelCurrentSession();
    }

    public void CancelCurrentSession() => pickSession.Cancel();

    public void CancelSessionWithPickInstance(IPickInstance pickInstance)
    {
        if (pickInstance == pickSession.Source || pickInstance == pickSession.Target)
            pickSession.Cancel();
    }

    public void Tick()
    {
        if (!enabled)
            return;
        // Clearing this while the button is up makes each press start with no movement and no
        // remembered source.
        if (!Devices.IsDown(MouseButton.Left))
        {
            startPickInstance = null;
            mouseMoveDelta = 0;
        }
        if (IsPicking)
            Carry();
        else
            TryStart();
    }

    void TryStart()
    {
        // With Ctrl or Shift held, the press itself starts the session, without any movement.
        if (Devices.IsPressed(MouseButton.Left)
            && (IsAnyDown(Key.LeftControl, Key.RightControl) || IsAnyDown(Key.LeftShift, Key.RightShift)))
        {
            pickSession.TryStart(TryPick());
            return;
        }
        if (!Devices.IsDown(MouseButton.Left))
            return;
        // The first instance found is kept, so a fast drag still takes the item it began on, even
        // if the mouse has left it. While nothing has been found, the search is repeated each
        // frame.
        startPickInstance ??= TryPick();
        // The length of the path counts, not the distance from the start. Movements of 12 and then
        // 9 give 21, which exceeds 20 and starts the drag.
        mouseMoveDelta += Devices.MouseMovement.Length();
        if (mouseMoveDelta <= StartPickMouseMoveDelta)
            return;
        // If the source refuses the start, more than 20 further pixels are needed before it is
        // asked again.
        mouseMoveDelta = 0;
        pickSession.TryStart(startPickInstance);
    }

    void Carry()
    {
        var pick = TryPick();
        // The session learns of the current target before a release or click is handled, so a
        // target is entered before it receives a drop.
        pickSession.Tick(pick);
        if (!Devices.IsDown(MouseButton.Left) && pickSession.HasMouseUpChance)
        {
            pickSession.UseMouseUpChance();
            // If the button is released over the source, the item stays attached to the mouse until the next click.
            if (pick != pickSession.Source)
                pickSession.Click(pick);
        }
        else if (Devices.IsPressed(MouseButton.Left))
            pickSession.Click(pick);
        else if (Devices.IsPressed(MouseButton.Right))
            pickSession.Cancel();
    }

    IPickInstance? TryPick()
    {
        if (pickInstanceMap.Count == 0)
            return null;
        cachedPicks.Clear();
        UIManager.RootView.PickAll(MuiUtil.MouseUiPos, cachedPicks);
        // A limit of 2 accepts an element at index 0 or 1. At index 2 it is passed over, and the
        // search continues with the elements below.
        for (var i = 0; i < cachedPicks.Count; i++)
            if (pickInstanceMap.TryGetValue(cachedPicks[i], out var found) && (found.MaxCoveredUiCount == 0 || i < found.MaxCoveredUiCount))
                return found;
        return null;
    }

    static bool IsAnyDown(Key left, Key right) => Devices.IsDown(left) || Devices.IsDown(right);
}
