/*
 * Gives controls a common typed event, onValueChanged, whatever the wrapped element offers. Each
 * Make creates the element and connects its own change notification to that event, so listeners
 * can be added before the element exists.
 */
using Engine.Interface;

namespace RUI;

// All controls whose only event is a change of their value.

/// <summary>Base class of controls with a value.</summary>
public abstract class RValue<T> : RElement
{
    public readonly ControlEvent<T> onValueChanged = new();

    public void AddListener(Action<T> callback) => onValueChanged.AddListener(callback);

    public void RemoveAllListener() => onValueChanged.RemoveAllListeners();
}

public sealed class RToggle : RValue<bool>
{
    protected override Element Make()
    {
        // MToggle passes the new value directly, whereas the slider and the text field send an
        // event object from which New is taken.
        var toggle = new MToggle();
        toggle.onValueChanged += onValueChanged.Invoke;
        return toggle;
    }
}

public sealed class RSlider : RValue<float>
{
    protected override Element Make()
    {
        var slider = new MSlider();
        slider.On<ValueChangedEvent<float>>(change => onValueChanged.Invoke(change.New));
        return slider;
    }
}

public class RInputField : RValue<string>
{
    protected override Element Make()
    {
        var field = new MTextField();
        field.On<ValueChangedEvent<string>>(change => onValueChanged.Invoke(change.New));
        return field;
    }
}

public sealed class RTmpInputField : RInputField;
