using Engine.Assets;
using Engine.Drawing;
using Veyra.Config;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Stage.Avatar;

/// <summary>
/// Faces composed of separate features. Characters that lack a feature, or are far away, have a simple face painted on the standard head.
/// </summary>
public sealed partial class BodyPartsMap
{
    static readonly PartType[] face =
        [PartType.NewTop, PartType.NewBottom, PartType.NewEye, PartType.NewEyeBrow, PartType.NewNose, PartType.NewMouth];

    AssetHandle? head;
    Mesh? usualHead;

    bool HasFace
    {
        get
        {
            foreach (var feature in face)
                if (!sourcePartList.ContainsKey(feature))
                    return false;
            return true;
        }
    }

    /// <summary>
    /// Returns whether an attached part is shown. Parts without a model for distant characters are too small to be visible from far away.
    /// </summary>
    bool IsSeen(PartType attached) => (curLod == 0 || ConfigLoader.AvatarPartMap[sourcePartList[attached]].lod1Model != "")
        && (HasFace || Array.IndexOf(face, attached) < 0);

    /// <summary>
    /// Loads the head for the chosen forehead and jaw. There is a mesh for each combination: the forehead names the folder, the jaw the
    /// file.
    /// </summary>
    async Task ShapeHead()
    {
        if (!HasFace || HeadMesh() is not { } wanted || wanted == head?.Address || !PartObjMap.TryGetValue(PartType.Head, out var piece))
            return;
        var handle = LoaderManager.LoadAssetAsyncHandle<Mesh>(wanted);
        await handle;
        if (IsDestroyed || piece.IsDestroyed || HeadMesh() != wanted || !AreThere([handle]))
        {
            handle.Release();
            return;
        }
        var renderer = piece.GetOrAdd<MeshRenderer>();
        usualHead ??= renderer.Mesh;
        head?.Release();
        head = handle;
        Show(renderer, handle.Get<Mesh>()!, VersionsOf(usualHead?.Name ?? "")?[^1]);
        HidePart(-1);
    }

    /// <summary>Restores the standard head with its painted face. It is shown until the composed face is complete.</summary>
    void ResetHead()
    {
        if (head != null && PartObjMap.GetValueOrDefault(PartType.Head).Alive()?.Get<MeshRenderer>() is { } renderer)
            renderer.Mesh = usualHead;
        head?.Release();
        head = null;
        usualHead = null;
    }

    string? HeadMesh()
    {
        if (!sourcePartList.TryGetValue(PartType.NewTop, out var forehead) || !sourcePartList.TryGetValue(PartType.NewBottom, out var jaw))
            return null;
        if (curLod == 0)
            return ConfigLoader.AvatarPartMap[forehead].model + ConfigLoader.AvatarPartMap[jaw].model;
        foreach (var part in ConfigLoader.AvatarPartMap.Values)
            if (part.partType == PartType.Head && part.gender == (int)Gender)
                return curLod == 1 ? part.lod1Model : part.lod2Model;
        return null;
    }
}
