namespace Veyra.Mirrors;

/// A mirror of a message, or a list inside one. It knows whether it stands for nothing, and whether it changed.
public interface IClientData
{
    bool IsDirty { get; }

    bool IsNull { get; }

    void MarkDirty();

    void ClearDirty();

    void Dispose();

    void SetNull(bool value);
}
