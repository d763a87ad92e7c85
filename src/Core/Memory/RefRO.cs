namespace Core.Memory;

/// <summary>A read-only reference to a value.</summary>
public readonly ref struct RefRO<T>(ref readonly T value)
{
    readonly ref readonly T value = ref value;

    public ref readonly T Value => ref value;

    public static implicit operator T(RefRO<T> view) => view.value;
}
