namespace Veyra.Mirrors;

/// Every mirror copies others of its kind.
interface ICopies<in T>
{
    void CloneFromClientData(T? clientData);
}
