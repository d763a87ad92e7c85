using System.Numerics;
using Engine.Assets;
using Engine.Drawing;
using Veyra.Config;
using Gender = Veyra.Config.ConfigEnum.Gender;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;
using ReplaceType = Veyra.Config.ConfigEnum.AvatarPartReplaceType;
using SceneObject = Engine.SceneObject;

namespace Veyra.Stage.Avatar;

/// <summary>
/// The appearance of a character. Depending on its slot, a part replaces a mesh, hangs on a bone, sets a colour or shapes the head. If
/// several parts are chosen for a slot, the last one is worn, regardless of the order in which they load.
/// </summary>
public sealed partial class BodyPartsMap : Component
{
    readonly Dictionary<PartType, SceneObject> attachMap = [];
    readonly Dictionary<PartType, ClothColors> clothColors = [];

    /// <summary>Parts that were chosen but aren't loaded yet, by slot.</summary>
    readonly Dictionary<PartType, int> chosen = [];

    /// <summary>Assets of the parts that are worn. The handles keep them loaded.</summary>
    readonly Dictionary<PartType, AssetHandle[]> loaded = [];

    /// <summary>ID of the visible part in each slot.</summary>
    public Dictionary<PartType, int> sourcePartList { get; } = [];

    /// <summary>Objects of the parts that replace meshes or hang on bones.</summary>
    public Dictionary<PartType, SceneObject> PartObjMap { get; } = [];

    public Gender Gender { get; private set; } = Gender.Male;

    /// <summary>Whether headwear is hidden, as at the hairdresser's.</summary>
    public bool IsHeadBare
    {
        get;
        set
        {
            field = value;
            HidePart(-1);
        }
    }

    /// <summary>Returns the name of the object that holds a part attached to a bone.</summary>
    internal static string NameOf(PartType attached) => $"Attachable_{attached}";

    /// <summary>Returns the appearance in the format of messages: slots with the IDs of their parts.</summary>
    public Protocol.PBList<Protocol.AvatarPart> ToPartList()
    {
        var list = new Protocol.PBList<Protocol.AvatarPart>();
        foreach (var (slot, part) in sourcePartList)
            list.Add(new Protocol.AvatarPart { PartId = (int)slot, ItemId = part });
        return list;
    }

    /// <summary>Changes the gender. The new body starts with the clothes of its template.</summary>
    public void SetGender(Gender gender)
    {
        Gender = gender;
        ResetHead();
        foreach (var attached in attachMap.Values)
            attached.Destroy();
        foreach (var slot in loaded.Keys.ToArray())
            LetGo(slot);
        attachMap.Clear();
        clothColors.Clear();
        chosen.Clear();
        sourcePartList.Clear();
        InitPartObjectMap();
    }

    public void InitPartObjectMap()
    {
        PartObjMap.Clear();
        foreach (var (type, row) in BodyParts.PartTypeCfg)
        {
            var name = Gender == Gender.Male ? row.mountPoint : row.mountPoint_Female;
            if (name == "")
                continue;
            if (Transform.FindDeep(name) is { } found)
            {
                PartObjMap[type] = found.Object;
                if (found.Get<MeshRenderer>() is { Mesh: { } mesh } renderer)
                    Show(renderer, mesh, VersionsOf(mesh.Name)?[^1]);
            }
            else
                MLog.Error?.Log(LogModule.BodyParts + $"Find part {type} failed. Gender: {Gender}");
        }
    }

    /// <summary>Wears the given parts and removes all others, as far as their slots may be empty.</summary>
    public async Task ApplyPartList(IReadOnlyCollection<(PartType Type, int Part)> list)
    {
        // The other parts are removed before anything is awaited, so that parts chosen in the meantime stay.
        foreach (var type in chosen.Keys.Where(type => !list.Any(worn => worn.Type == type && worn.Part != 0)).ToArray())
            DetachPart(type);
        await Task.WhenAll(list.Where(static worn => worn.Part != 0).Select(worn => ChangePart(worn.Part)));
    }

    public Task ApplyPartList(IEnumerable<Protocol.AvatarPart> list) =>
        ApplyPartList([.. list.Select(static part => ((PartType)part.PartId, part.ItemId))]);

    /// <summary>Wears a part. If it can't be loaded, this is logged and the previous part stays.</summary>
    public async Task ChangePart(int partId)
    {
        if (!ConfigLoader.AvatarPartMap.TryGetValue(partId, out var part))
        {
            MLog.Error?.Log(LogModule.BodyParts + "ChangePart - partId " + partId + " not found");
            return;
        }
        if (!BodyParts.PartTypeCfg.TryGetValue(part.partType, out var slot))
        {
            MLog.Error?.Log(LogModule.BodyParts + $"ChangePart - partType {part.partType} not found");
            return;
        }
        chosen[part.partType] = partId;
        if (slot.replaceType == ReplaceType.ColorChange)
        {
            sourcePartList[part.partType] = partId;
            foreach (var recoloured in slot.colorEffect)
                Recolor(recoloured);
            return;
        }
        if (part.partType is PartType.NewTop or PartType.NewBottom)
        {
            sourcePartList[part.partType] = partId;
            await ShapeHead();
            return;
        }
        if (!PartObjMap.TryGetValue(part.partType, out var target))
        {
            MLog.Error?.Log(LogModule.BodyParts + $"{Object.Name} has no place for {part.partType}");
            return;
        }
        var colors = LoadedParts.ColorsOf(part);
        var handles = colors == "" ? [LoaderManager.LoadAssetAsyncHandle<Mesh>(part.model)] : new[]
            { LoaderManager.LoadAssetAsyncHandle<Mesh>(part.model), LoaderManager.LoadAssetAsyncHandle<ClothColors>(colors) };
        foreach (var handle in handles)
            await handle;
        if (IsDestroyed || chosen.GetValueOrDefault(part.partType) != partId || target.IsDestroyed || !AreThere(handles))
        {
            LetGo(handles);
            return;
        }
        LetGo(part.partType);
        loaded[part.partType] = handles;
        sourcePartList[part.partType] = partId;
        if (handles.Length > 1)
            clothColors[part.partType] = handles[1].Get<ClothColors>()!;
        if (slot.replaceType == ReplaceType.Mount)
            target = Attach(part, slot, target);
        Show(target.GetOrAdd<MeshRenderer>(), handles[0].Get<Mesh>()!, VersionsOf(part.model)?[^1]);
        Recolor(part.partType);
        await ShapeHead();
        HidePart(-1);
    }

    /// <summary>Removes a part. Only slots that may be empty are affected.</summary>
    public void DetachPart(PartType partType)
    {
        if (!BodyParts.PartTypeCfg[partType].canBeTakeOff)
            return;
        chosen.Remove(partType);
        if (!attachMap.Remove(partType, out var attached))
            return;
        attached.Destroy();
        sourcePartList.Remove(partType);
        LetGo(partType);
        HidePart(-1);
    }

    /// <summary>
    /// Shows all parts except the one in this slot. If the slot is below 0, shows all parts that aren't covered by others.
    /// </summary>
    public void HidePart(int partType)
    {
        foreach (var type in PartObjMap.Keys)
            SetShown(type, true);
        if (partType >= 0)
            SetShown((PartType)partType, false);
        else
            foreach (var worn in sourcePartList.Values)
                foreach (var covered in ConfigLoader.AvatarPartMap[worn].hidePartType)
                    SetShown(covered, false);
        if (IsHeadBare)
            SetShown(PartType.Headwear, false);
        FitHair().Forget();
        Object.Get<PerObjShadowRenderingController>()?.UpdateRendererList();
    }

    protected override void Awake() => Object.GetOrAdd<PerObjShadowRenderingController>();

    protected override void OnDestroy()
    {
        foreach (var handles in loaded.Values)
            LetGo(handles);
        loaded.Clear();
        head?.Release();
    }

    static bool AreThere(AssetHandle[] handles)
    {
        foreach (var handle in handles)
            if (handle.Status != AssetStatus.Succeed)
            {
                MLog.Error?.Log(LogModule.BodyParts + $"{handle.Address} can't be worn: {handle.Error}");
                return false;
            }
        return true;
    }

    void LetGo(PartType slot)
    {
        if (loaded.Remove(slot, out var handles))
            LetGo(handles);
    }

    static void LetGo(AssetHandle[] handles)
    {
        foreach (var handle in handles)
            handle.Release();
    }

    SceneObject Attach(AvatarPart part, AvatarPartCfg slot, SceneObject bone)
    {
        if (attachMap.Remove(part.partType, out var earlier))
            earlier.Destroy();
        var attached = new SceneObject(NameOf(part.partType), bone.Transform) { Layer = bone.Layer };
        var place = Gender == Gender.Male ? slot.position : slot.position_Female;
        attached.Transform.SetLocalPose(part.position + place, Angles.ToRotation(part.rotation) * Angles.ToRotation(slot.rotation));
        attached.Transform.LocalScale = part.scale == Vector3.Zero ? Vector3.One : part.scale;
        // Other materials would be cut open in front of the player, like everything between the camera and him.
        if (PartObjMap.GetValueOrDefault(PartType.Head)?.Get<MeshRenderer>() is { } head)
            attached.Add<MeshRenderer>().Material = head.Material;
        return attachMap[part.partType] = attached;
    }

    void SetShown(PartType type, bool shown)
    {
        if (attachMap.TryGetValue(type, out var attached))
            attached.IsActive = shown && IsSeen(type);
        else if (BodyParts.PartTypeCfg.GetValueOrDefault(type)?.replaceType == ReplaceType.ReplacePart
            && PartObjMap.TryGetValue(type, out var piece))
            piece.IsActive = shown;
    }

    void Recolor(PartType type)
    {
        if ((attachMap.GetValueOrDefault(type) ?? PartObjMap.GetValueOrDefault(type))?.Get<MeshRenderer>() is not { } renderer)
            return;
        // The colours have the same order in the palettes of all parts.
        var colors = new Color32[7];
        renderer.Palette.AsSpan(0, Math.Min(renderer.Palette.Length, colors.Length)).CopyTo(colors);
        if (clothColors.TryGetValue(type, out var cloth))
            (colors[2], colors[3], colors[4], colors[5], colors[6]) = (cloth.Main, cloth.Trim, cloth.Main, cloth.Main, cloth.Trim);
        colors[0] = ChosenColor(PartType.SkinColor) ?? colors[0];
        colors[1] = ChosenColor(PartType.HairPrimaryColor) ?? colors[1];
        renderer.Palette = colors;
    }

    Color32? ChosenColor(PartType type) =>
        sourcePartList.TryGetValue(type, out var part) && ConfigLoader.AvatarColorMap.TryGetValue(part, out var color)
            ? new Color32((byte)color.rgb[0], (byte)color.rgb[1], (byte)color.rgb[2])
            : null;
}
