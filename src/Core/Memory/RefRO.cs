namespace Core.Memory;

/// Looks at one value elsewhere.
public readonly ref struct RefRO<T>(ref readonly T value)
{
    readonly ref readonly T value = ref value;

    public ref readonly T Value => ref value;

    public static implicit operator T(RefRO<T> view) => view.value;
}
