namespace Veyra.Base.Interface;

/// <summary>Thrown if a file of the interface is missing.</summary>
public sealed class LoaderException(string message) : Exception(message)
{
    public string info = message;
}
