namespace Core;

/// An object that can be used again.
public interface IReference
{
    void Clear();
}
