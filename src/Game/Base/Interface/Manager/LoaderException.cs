namespace Veyra.Base.Interface;

/// A file that the interface needs is missing.
public sealed class LoaderException(string message) : Exception(message)
{
    public string info = message;
}
