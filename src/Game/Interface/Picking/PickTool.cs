/*
 * Turns the state of the mouse into calls on a single PickSession. Tick has to run once a frame:
 * with no session it looks for a start, by a click with Ctrl or Shift or by a long enough drag,
 * and otherwise it carries the session on to a click or a cancel. TryPick finds what lies under
 * the pointer among the registered elements.
 */
using Engine.Input;
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// Lets the mouse carry things from element to element: dragged, or picked up with a click and put down with the next.
public sealed class PickTool
{
    /// In pixels of the screen; less than that is a click.
    const float StartPickMouseMoveDelta = 20;

    readonly Dictionary<Element, IPickInstance> _pickInstanceMap = [];
    readonly PickSession _pickSession = new();
    readonly List<Element> _cachedPicks = [];
    bool _enabled = true;
    float _mouseMoveDelta;
    IPickInstance? _startPickInstance;

    public bool IsPicking => _pickSession.IsPicking;

    public void Register(Element element, IPickInstance pickInstance) => _pickInstanceMap[element] = pickInstance;

    public void Unregister(Element element) => _pickInstanceMap.Remove(element);

    public bool TryGetPickInstance(Element element, out IPickInstance? pickInstance) => _pickInstanceMap.TryGetValue(element, out pickInstance);

    public void Enable() => _enabled = true;

    public void Disable()
    {
        _enabled = false;
        // Tick does nothing while disabled, so a running session couldn't end by mouse any more.
        CancelCurrentSession();
    }

    public void CancelCurrentSession() => _pickSession.Cancel();

    public void CancelSessionWithPickInstance(IPickInstance pickInstance)
    {
        if (pickInstance == _pickSession.Source || pickInstance == _pickSession.Target)
            _pickSession.Cancel();
    }

    public void Tick()
    {
        if (!_enabled)
            return;
        // Done before either path, so that a new press starts with no distance or pick left from
        // the last.
        if (!Devices.IsDown(MouseButton.Left))
            (_startPickInstance, _mouseMoveDelta) = (null, 0);
        if (IsPicking)
            Carry();
        else
            TryStart();
    }

    void TryStart()
    {
        if (Devices.IsPressed(MouseButton.Left) && (IsAnyDown(Key.LeftControl, Key.RightControl) || IsAnyDown(Key.LeftShift, Key.RightShift)))
        {
            _pickSession.TryStart(TryPick());
            return;
        }
        if (!Devices.IsDown(MouseButton.Left))
            return;
        // The first hit is kept, so a fast drag still takes what was pressed after the pointer has
        // left it. While nothing is hit, each tick tries again.
        _startPickInstance ??= TryPick();
        _mouseMoveDelta += Devices.MouseMovement.Length();
        // Sums the path, not the distance from the start: moves of 8, 8 and 8 make 24 and start a
        // pick, while exactly 20 doesn't.
        if (_mouseMoveDelta <= StartPickMouseMoveDelta)
            return;
        _mouseMoveDelta = 0;
        _pickSession.TryStart(_startPickInstance);
    }

    void Carry()
    {
        var pick = TryPick();
        _pickSession.Tick(pick);
        if (!Devices.IsDown(MouseButton.Left) && _pickSession.HasMouseUpChance)
        {
            // The button is still up in the next ticks, so the chance is spent to let this release
            // count once.
            _pickSession.UseMouseUpChance();
            // Let go over where it came from, it stays in the hand until the next click.
            if (pick != _pickSession.Source)
                _pickSession.Click(pick);
        }
        else if (Devices.IsPressed(MouseButton.Left))
            _pickSession.Click(pick);
        else if (Devices.IsPressed(MouseButton.Right))
            _pickSession.Cancel();
    }

    IPickInstance? TryPick()
    {
        if (_pickInstanceMap.Count == 0)
            return null;
        _cachedPicks.Clear();
        UIManager.RootView.PickAll(MuiUtil.MouseUiPos, _cachedPicks);
        // The index is the number of elements listed before this one. A MaxCoveredUiCount of 2
        // accepts index 0 or 1, and 0 sets no limit; after a refusal the search goes on down the
        // list.
        for (var i = 0; i < _cachedPicks.Count; i++)
            if (_pickInstanceMap.TryGetValue(_cachedPicks[i], out var found) && (found.MaxCoveredUiCount == 0 || i < found.MaxCoveredUiCount))
                return found;
        return null;
    }

    static bool IsAnyDown(Key left, Key right) => Devices.IsDown(left) || Devices.IsDown(right);
}
