/*
 * Passes a variable by reference, so that assigning to Value changes the variable itself;
 * converting to RefRO keeps the reference, converting to T copies the value.
 */
namespace Core.Memory;

/// <summary>A writable reference to a value.</summary>
public readonly ref struct RefRW<T>(ref T value)
{
    readonly ref T value = ref value;

    public ref T Value => ref value;

    public static implicit operator RefRO<T>(RefRW<T> view) => new(in view.value);

    public static implicit operator T(RefRW<T> view) => view.value;
}
