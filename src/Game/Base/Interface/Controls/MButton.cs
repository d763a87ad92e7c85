using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>
/// A button that looks pressed for a minimum time, can be selected, and can ignore clicks that follow each other too quickly.
/// </summary>
public class MButton : Button
{
    const float MinPressTime = 0.1f;

    bool pointerDown, pointerUp, canRecover, isSelected, hasInterval;
    double timeSinceLastClick;
    float clickInterval;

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

    /// <summary>Plays the click sound for a button ID.</summary>
    public static Action<string>? PlaySoundAction { get; set; }

    public string buttonId { get; set; } = "";

    public bool selected
    {
        get => isSelected;
        set
        {
            isSelected = value;
            SetSelectedClass(value);
        }
    }

    public void SetSelectedClass(bool isSelected) => SetClass("selected", isSelected);

    /// <summary>Sets the minimum time between two clicks in seconds. Values below 0.001 switch the limit off.</summary>
    public void SetClickInterval(float time)
    {
        hasInterval = time >= 0.001f;
        clickInterval = hasInterval ? time : 0;
    }

    /// <summary>Removes all handlers. The button doesn't react to input afterwards.</summary>
    public void Dispose()
    {
        pointerDown = pointerUp = canRecover = isSelected = hasInterval = false;
        buttonId = "";
        timeSinceLastClick = 0;
        clickInterval = 0;
        onClick = null;
        onClickWithEvent = null;
        onPointerDown = null;
        onPointerUp = null;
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
        if (hasInterval)
        {
            if (Time.UnscaledNow - timeSinceLastClick < clickInterval)
                return;
            timeSinceLastClick = Time.UnscaledNow;
        }
        // The click sound is played before the callbacks, because the sound bank then suppresses the sound of a panel that the button opens
        // or closes.
        PlaySoundAction?.Invoke(buttonId);
        onClick?.Invoke();
        onClickWithEvent?.Invoke(e);
    }

    void Press(PointerDownEvent e)
    {
        pointerDown = true;
        pointerUp = false;
        canRecover = false;
        Pointers.Capture(e.PointerId, this);
        e.Stop();
        AddClass("press");
        // The recovery is started before the callback, so that an exception there can't leave the button pressed.
        Recover().Forget();
        onPointerDown?.Invoke(e);
    }

    async Task Recover()
    {
        await Frame.DelayUnscaled(MinPressTime);
        canRecover = true;
        if (pointerUp)
            EndPress();
    }

    void Release(PointerUpEvent e)
    {
        if (!pointerDown)
            return;
        pointerUp = true;
        e.Stop();
        Pointers.Release(e.PointerId, this);
        if (canRecover)
            EndPress();
        onPointerUp?.Invoke(e);
    }

    void LoseCapture(PointerCaptureLostEvent e)
    {
        if (!pointerDown)
            return;
        pointerUp = true;
        if (canRecover)
            EndPress();
    }

    void EndPress()
    {
        pointerDown = pointerUp = canRecover = false;
        RemoveClass("press");
    }
}
