namespace Veyra.Mirrors;

/// <summary>A mirror that can copy others of its type.</summary>
interface ICopies<in T>
{
    void CloneFromClientData(T? clientData);
}
