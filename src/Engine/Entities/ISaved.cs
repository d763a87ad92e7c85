namespace Engine.Entities;

/// <summary>Implemented by components that refer to objects, to write and read these in files.</summary>
public interface ISaved
{
    void Write(BinaryWriter writer);

    void Read(BinaryReader reader);
}
