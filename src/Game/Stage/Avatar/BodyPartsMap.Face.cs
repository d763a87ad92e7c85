using Engine.Assets;
using Engine.Drawing;
using Veyra.Config;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Stage.Avatar;

/// A face of chosen features. Who lacks one of them, or is far away, has the simple face that is drawn on the usual head.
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

    /// What has no mesh for far away is too small to be seen from there.
    bool IsSeen(PartType attached) => (isInFull || ConfigLoader.AvatarPartMap[sourcePartList[attached]].lod1Model != "")
        && (HasFace || Array.IndexOf(face, attached) < 0);

    /// There is a mesh for each pair of forehead and jaw: the folder is the one's, the file the other's.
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
        renderer.Mesh = handle.Get<Mesh>();
        HidePart(-1);
    }

    /// The face that is drawn on it is seen until another one is complete.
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
        if (isInFull)
            return ConfigLoader.AvatarPartMap[forehead].model + ConfigLoader.AvatarPartMap[jaw].model;
        foreach (var part in ConfigLoader.AvatarPartMap.Values)
            if (part.partType == PartType.Head && part.gender == (int)Gender)
                return part.lod1Model;
        return null;
    }
}
