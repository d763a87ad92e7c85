using Engine.Assets;
using Veyra.Stage.Streaming;

namespace Content.Steps;

/// <summary>Cooks the tiles of streamed scenes into a binary form, because the game loads them often.</summary>
sealed class TileStep : IStep
{
    public string[] Endings => [".asset.tile"];

    public int Version => Check.Version;

    public void Cook(SourceFile file, IOutput output)
    {
        var tile = (LodInstance)DataAsset.Read(file.Bytes, new Check(file.Path, output), out var fill);
        fill();
        output.Add(file.Address, TileFile.Kind, TileFile.Write(tile));
    }
}
