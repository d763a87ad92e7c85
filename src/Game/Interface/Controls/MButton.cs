using Engine;
using Engine.Interface;

namespace Veyra.Framework.UI;

/// A button that looks pressed for at least a moment, can be selected, and can ignore clicks that follow too fast.
public class MButton : Button
{
    const float MinPressTime = 0.1f;

    bool _pointerDown, _pointerUp, _canRecover, _selected, _hasInterval;
    double _timeSinceLastClick;
    float _clickInterval;

    public Action? onClick;
    public Action<ClickEvent>? onClickWithEvent;
    public Action<PointerDownEvent>? onPointerDown;
    public Action<PointerUpEvent>? onPointerUp;

    public MButton()
    {
        Off<ClickEvent>(OnClick);
        On<ClickEvent>(Click);
        On<PointerDownEvent>(Press);
        On<PointerUpEvent>(Release);
        On<PointerCaptureLostEvent>(LoseCapture);
    }

    /// Plays the click sound of a button id.
    public static Action<string>? PlaySoundAction { get; set; }

    public string buttonId { get; set; } = "";

    public bool selected
    {
        get => _selected;
        set
        {
            _selected = value;
            SetSelectedClass(value);
        }
    }

    public void SetSelectedClass(bool isSelected) => SetClass("selected", isSelected);

    /// In seconds; next to nothing switches it off.
    public void SetClickInterval(float time)
    {
        _hasInterval = time >= 0.001f;
        _clickInterval = _hasInterval ? time : 0;
    }

    /// The button reacts to nothing from now on.
    public void Dispose()
    {
        _pointerDown = _pointerUp = _canRecover = _selected = _hasInterval = false;
        (buttonId, _timeSinceLastClick, _clickInterval) = ("", 0, 0);
        (onClick, onClickWithEvent, onPointerDown, onPointerUp) = (null, null, null, null);
        Off<ClickEvent>(Click);
        Off<PointerDownEvent>(Press);
        Off<PointerUpEvent>(Release);
        Off<PointerCaptureLostEvent>(LoseCapture);
    }

    protected override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        selected = from.Flag("selected");
        buttonId = from.Text("button-id");
    }

    void Click(ClickEvent e)
    {
        e.Stop();
        if (_hasInterval)
        {
            if (Time.UnscaledNow - _timeSinceLastClick < _clickInterval)
                return;
            _timeSinceLastClick = Time.UnscaledNow;
        }
        // A handler may dispose of the button.
        var id = buttonId;
        onClick?.Invoke();
        onClickWithEvent?.Invoke(e);
        PlaySoundAction?.Invoke(id);
    }

    void Press(PointerDownEvent e)
    {
        (_pointerDown, _pointerUp, _canRecover) = (true, false, false);
        Pointers.Capture(e.PointerId, this);
        e.Stop();
        AddClass("press");
        // Before the callback, so that a fault there can't leave the button pressed.
        Recover().Forget();
        onPointerDown?.Invoke(e);
    }

    async Task Recover()
    {
        await Frame.DelayUnscaled(MinPressTime);
        _canRecover = true;
        if (_pointerUp)
            EndPress();
    }

    void Release(PointerUpEvent e)
    {
        if (!_pointerDown)
            return;
        _pointerUp = true;
        e.Stop();
        Pointers.Release(e.PointerId, this);
        if (_canRecover)
            EndPress();
        onPointerUp?.Invoke(e);
    }

    void LoseCapture(PointerCaptureLostEvent e)
    {
        if (!_pointerDown)
            return;
        _pointerUp = true;
        if (_canRecover)
            EndPress();
    }

    void EndPress()
    {
        _pointerDown = _pointerUp = _canRecover = false;
        RemoveClass("press");
    }
}
