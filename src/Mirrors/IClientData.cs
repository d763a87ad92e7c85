namespace Veyra.Mirrors;

/// <summary>A mirror of a message or of a list in one. It knows whether it is null and whether it has changed.</summary>
public interface IClientData
{
    bool IsDirty { get; }

    bool IsNull { get; }

    void MarkDirty();

    void ClearDirty();

    void Dispose();

    void SetNull(bool value);
}
