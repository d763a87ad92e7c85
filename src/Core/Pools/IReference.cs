namespace Veyra.Framework.Lib;

/// An object that can be used again.
public interface IReference
{
    void Clear();
}
