namespace Engine.Drawing;

/// <summary>
/// Counts the graphics work of one frame. Compiled is the number of shaders compiled since the start; MakesRoom is true while the drawer
/// allocates memory for another quality.
/// </summary>
public readonly record struct FrameCounters(int Draws, int Triangles, int UploadedBytes, int ReadBacks, int Placeholders, int Compiled,
    bool MakesRoom)
{
    public override string ToString() =>
        $"{Draws} draws, {Triangles:N0} triangles, {UploadedBytes / 1024:N0} KB uploaded, {ReadBacks} read-backs, {Placeholders} "
        + $"placeholders, {Compiled} shaders compiled";
}
