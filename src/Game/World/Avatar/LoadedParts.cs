/*
 * Starts loading the meshes of avatar parts when constructed and holds their handles until
 * Release. The owner must call Release once the choice is over, since nothing else here gives the
 * handles back.
 */
using Engine.Assets;
using Engine.Drawing;
using Veyra.Config;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.World.Avatar;

/// Keeps ready what somebody may choose, so that it is on him in the next frame.
public sealed class LoadedParts
{
    readonly List<AssetHandle> meshes = [];

    public LoadedParts(IEnumerable<AvatarPart> parts)
    {
        var all = parts.Where(static part => part.model != "").ToArray();
        // Tops and bottoms share one mesh per pair, named by joining both model names: 3 tops and
        // 4 bottoms load 12 meshes. Without a bottom, no top is loaded.
        var jaws = all.Where(static part => part.partType == PartType.NewBottom).ToArray();
        foreach (var part in all)
            if (part.partType == PartType.NewTop)
                foreach (var jaw in jaws)
                    Add(part.model + jaw.model);
            else if (part.partType != PartType.NewBottom)
                Add(part.model);

        void Add(string mesh) => meshes.Add(LoaderManager.LoadAssetAsyncHandle<Mesh>(mesh));
    }

    public void Release()
    {
        foreach (var mesh in meshes)
            mesh.Release();
        // Forgets the handles, so that a second call doesn't release them twice.
        meshes.Clear();
    }
}
