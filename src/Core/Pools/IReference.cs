namespace Core;

/// <summary>An object that can be reset and reused.</summary>
public interface IReference
{
    void Clear();
}
