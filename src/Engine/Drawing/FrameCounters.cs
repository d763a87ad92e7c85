namespace Engine.Drawing;

/// What a frame costs a graphics card, whatever the speed of the one at hand. Compiled: shaders, since the start.
/// MakesRoom: memory for another quality is being made ready.
public readonly record struct FrameCounters(int Draws, int Triangles, int UploadedBytes, int ReadBacks, int Placeholders, int Compiled,
    bool MakesRoom)
{
    public override string ToString() =>
        $"{Draws} draws, {Triangles:N0} triangles, {UploadedBytes / 1024:N0} KB uploaded, {ReadBacks} read-backs, {Placeholders} "
        + $"placeholders, {Compiled} shaders compiled";
}
