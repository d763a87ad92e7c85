using Engine;

namespace Veyra.Framework.Lib;

/// A box with one value that tells its listeners when it changes.
public class BindField<T> : IBindReference
{
    Action<T>? OnValueChanged;
    T _value = default!;
    bool _isNull = true;

    public T Value { get => _value; set => Set(value, true); }

    public static BindField<T> Create() => BindReferencePool.Get<BindField<T>>();

    public void Set(T value, bool notify) => OnSet(value, notify);

    /// The listener hears of the present value at once when there is one.
    public void BindListener(Action<T> listener)
    {
        OnValueChanged += listener;
        if (!_isNull)
            listener(_value);
    }

    public void UnbindListener(Action<T> listener) => OnValueChanged -= listener;

    public void ClearBind() => OnValueChanged = null;

    /// Back to the pool; who had it must not use it any more.
    public void Dispose() => BindReferencePool.Release(this);

    public override string ToString() => _value?.ToString() ?? "<Null>";

    void IReference.Clear() => (OnValueChanged, _value, _isNull) = (null, default!, true);

    protected virtual void OnSet(T newValue, bool notify)
    {
        if (_value is not null && EqualityComparer<T>.Default.Equals(_value, newValue))
            return;
        (_value, _isNull) = (newValue, false);
        if (notify)
            OnValueChanged?.Invoke(newValue);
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
