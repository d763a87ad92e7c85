namespace Engine.Entities;

/// A component that refers to objects, and writes and reads them itself when its entity is kept in a file.
public interface ISaved
{
    void Write(BinaryWriter writer);

    void Read(BinaryReader reader);
}
