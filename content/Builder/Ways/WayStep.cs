using Core.Ways;

namespace Content.Ways;

/// <summary>
/// Makes the tiles of ground on which people find their way, from the solids of a scene. The server gets copies of the tiles and of the
/// solids, in files with the scene's name.
/// </summary>
sealed class WayStep : IStep
{
    public string[] Endings => [".solids"];

    public int Version => 3;

    public void Cook(SourceFile file, IOutput output)
    {
        var folder = Path.ChangeExtension(file.Path, null);
        var solids = SolidList.Read(file.Bytes);
        var (left, bottom, width, depth) = solids.Area;
        var columns = Count(width);
        var rows = Count(depth);
        var maker = new GroundMaker(solids);
        var grounds = new WayGround[columns * rows];
        Parallel.For(0, grounds.Length, i => grounds[i] =
            maker.Make(left / WayGround.Size + i % columns, bottom / WayGround.Size + i / columns));
        Islands.Close(grounds);
        Parallel.For(0, grounds.Length, i => output.Add($"{folder}/Tiles/{i % columns}_{i / columns}.bytes", "text", grounds[i].Write()));
        var scene = Path.GetFileName(Path.GetDirectoryName(file.Path))!;
        output.Add($"Config/Data/{scene}.solids", "text", file.Bytes);
        output.Add($"Config/Data/{scene}.ways", "text", WayGround.WriteAll(grounds));
    }

    static int Count(int length) => (length + WayGround.Size - 1) / WayGround.Size;
}
