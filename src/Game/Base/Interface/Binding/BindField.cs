namespace Veyra.Base.Interface;

/// <summary>A value that notifies its listeners when it changes.</summary>
public class BindField<T> : IBindReference
{
    Action<T>? onValueChanged;
    T value = default!;
    bool isNull = true;

    public T Value { get => value; set => Set(value, true); }

    public static BindField<T> Create() => BindReferencePool.Get<BindField<T>>();

    public void Set(T value, bool notify) => OnSet(value, notify);

    /// <summary>Adds a listener. If there already is a value, the listener is called with it at once.</summary>
    public void BindListener(Action<T> listener)
    {
        onValueChanged += listener;
        if (!isNull)
            listener(value);
    }

    public void UnbindListener(Action<T> listener) => onValueChanged -= listener;

    public void ClearBind() => onValueChanged = null;

    /// <summary>Returns the object to its pool. It must not be used afterwards.</summary>
    public void Dispose() => BindReferencePool.Release(this);

    public override string ToString() => value?.ToString() ?? "<Null>";

    void IReference.Clear()
    {
        onValueChanged = null;
        value = default!;
        isNull = true;
    }

    protected virtual void OnSet(T newValue, bool notify)
    {
        if (value is not null && EqualityComparer<T>.Default.Equals(value, newValue))
            return;
        value = newValue;
        isNull = false;
        if (notify)
            onValueChanged?.Invoke(newValue);
    }

    public static explicit operator BindField<T>(T value)
    {
        Log.Warning($"Explicit cast type <{typeof(T).Name}> to BindField<>");
        var field = Create();
        field.Value = value;
        return field;
    }

    public static implicit operator T(BindField<T> field) => field.Value;
}
