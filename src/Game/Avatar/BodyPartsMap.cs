/*
 * Dresses a character by putting meshes and colours into the slots of its body. InitPartObjectMap
 * must have found the slots' objects, by way of SetGender or directly, before ChangePart can place
 * a mesh. ChangePart records the choice, loads the assets, drops them if another part was chosen
 * meanwhile, then recolours and works out again what is covered. ApplyPartList does this for a
 * whole outfit and detaches the rest. sourcePartList is the shared record that loading, colours
 * and covering all go by.
 */
using System.Numerics;
using Engine;
using Engine.Assets;
using Engine.Drawing;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Config;
using Veyra.MLogRuntime;
using Gender = Veyra.Gameplay.Config.ConfigEnum.Gender;
using PartType = Veyra.Gameplay.Config.ConfigEnum.AvatarPartType;
using ReplaceType = Veyra.Gameplay.Config.ConfigEnum.AvatarPartReplaceType;
using SceneObject = Engine.SceneObject;

namespace Veyra.Gameplay.Modules.UI;

/// What somebody wears. Each slot of the tables is a piece that takes another mesh, a bone on which something hangs, or a
/// colour. The last part that was chosen for a slot is the one worn, whichever was loaded first.
public sealed partial class BodyPartsMap : Component
{
    /// <summary>
    /// The objects made here to hang on bones. For these slots PartObjMap holds the bone itself.
    /// </summary>
    readonly Dictionary<PartType, SceneObject> _attachMap = [];
    readonly Dictionary<PartType, ClothColors> _clothColors = [];
    /// <summary>
    /// Held until the component is destroyed, so the assets of parts no longer worn stay loaded as
    /// well.
    /// </summary>
    readonly List<AssetHandle> _assetHandles = [];

    /// The part in each slot.
    public Dictionary<PartType, int> sourcePartList { get; } = [];

    /// The pieces, and the bones that carry something.
    public Dictionary<PartType, SceneObject> PartObjMap { get; } = [];

    public Gender Gender { get; private set; } = Gender.Male;

    public void SetGender(Gender gender)
    {
        // The mount points have other names for each gender, so the map has to be built again.
        Gender = gender;
        InitPartObjectMap();
    }

    public void InitPartObjectMap()
    {
        PartObjMap.Clear();
        foreach (var (type, row) in BodyParts.PartTypeCfg)
        {
            var name = Gender == Gender.Male ? row.mountPoint : row.mountPoint_Female;
            // An empty name means that the slot has no object, which isn't an error.
            if (name == "")
                continue;
            if (Transform.FindDeep(name) is { } found)
                PartObjMap[type] = found.Object;
            else
                MLog.Error?.Log(LogModule.BodyParts + $"Find part {type} failed. Gender: {Gender}");
        }
    }

    /// Wears these and takes off what isn't among them, as far as one may go without it.
    public async Task ApplyPartList(IReadOnlyCollection<(PartType Type, int Part)> list)
    {
        // Part 0 stands for an empty slot: it isn't put on here, and the loop below takes off what
        // the slot held.
        await Task.WhenAll(list.Where(static worn => worn.Part != 0).Select(worn => ChangePart(worn.Part)));
        // Copied to an array because DetachPart removes entries from the dictionary being walked.
        foreach (var type in sourcePartList.Keys.Where(type => !list.Any(worn => worn.Type == type && worn.Part != 0)).ToArray())
            DetachPart(type);
    }

    /// <summary>
    /// In this type PartId is the slot, and ItemId is the part that goes into it.
    /// </summary>
    public Task ApplyPartList(IEnumerable<NetModule.AvatarPart> list) =>
        ApplyPartList([.. list.Select(static part => ((PartType)part.PartId, part.ItemId))]);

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
        // Written before anything is awaited, since it decides which load counts. It must also
        // precede Recolor, which reads the chosen skin and hair colours from here.
        sourcePartList[part.partType] = partId;
        if (slot.replaceType == ReplaceType.ColorChange)
        {
            foreach (var recoloured in slot.colorEffect)
                Recolor(recoloured);
            return;
        }
        var mesh = await Load<Mesh>(part.model);
        var colors = await Load<ClothColors>(part.material == "" ? slot.material : part.material);
        // If part 11 is chosen and then 12, and 12 loads first, 12 is put on. When 11 arrives the
        // slot says 12, so 11 is dropped. Missing colours don't stop the change, a missing mesh
        // does.
        if (IsDestroyed || mesh == null || sourcePartList.GetValueOrDefault(part.partType) != partId)
            return;
        if (!PartObjMap.TryGetValue(part.partType, out var target))
        {
            MLog.Error?.Log(LogModule.BodyParts + $"{Object.Name} has no place for {part.partType}");
            return;
        }
        if (colors != null)
            _clothColors[part.partType] = colors;
        // The mesh goes on a new child of the bone, not on the bone itself.
        if (slot.replaceType == ReplaceType.Mount)
            target = Attach(part, slot, target);
        target.GetOrAdd<MeshRenderer>().Mesh = mesh;
        Recolor(part.partType);
        HidePart(-1);
    }

    /// Only what hangs somewhere can be taken off; clothes are changed.
    public void DetachPart(PartType partType)
    {
        // The slot must be in PartTypeCfg. The entry is removed only if the slot may be empty,
        // because the second test isn't reached otherwise.
        if (!BodyParts.PartTypeCfg[partType].canBeTakeOff || !_attachMap.Remove(partType, out var attached))
            return;
        attached.Destroy();
        sourcePartList.Remove(partType);
        // What the removed part had covered has to show again.
        HidePart(-1);
    }

    /// Shows everything but what this slot holds; below 0, but what is covered by something else.
    public void HidePart(int partType)
    {
        // Everything is shown first, so that nothing stays hidden because of a part that is no
        // longer worn.
        foreach (var type in PartObjMap.Keys)
            SetShown(type, true);
        // The plain lookup below relies on ChangePart, which records only ids that AvatarPartMap
        // knows.
        if (partType >= 0)
            SetShown((PartType)partType, false);
        else
            foreach (var worn in sourcePartList.Values)
                foreach (var covered in ConfigLoader.AvatarPartMap[worn].hidePartType)
                    SetShown(covered, false);
    }

    protected override void OnDestroy()
    {
        foreach (var handle in _assetHandles)
            LoaderManager.ReleaseAsset(handle);
    }

    SceneObject Attach(AvatarPart part, AvatarPartCfg slot, SceneObject bone)
    {
        // A slot carries one object at most, so the earlier one goes first.
        if (_attachMap.Remove(part.partType, out var earlier))
            earlier.Destroy();
        var attached = new SceneObject($"Attachable_{part.partType}", bone.Transform) { Layer = bone.Layer };
        var place = Gender == Gender.Male ? slot.position : slot.position_Female;
        attached.Transform.SetLocalPose(part.position + place, Angles.ToRotation(part.rotation) * Angles.ToRotation(slot.rotation));
        // A scale of zero counts as not given and becomes 1; otherwise the part would shrink to
        // nothing.
        attached.Transform.LocalScale = part.scale == Vector3.Zero ? Vector3.One : part.scale;
        return _attachMap[part.partType] = attached;
    }

    void SetShown(PartType type, bool shown)
    {
        // For a mounted slot the attached object is switched, never its bone, which would take
        // everything below it along.
        if (_attachMap.TryGetValue(type, out var attached))
            attached.IsActive = shown;
        else if (BodyParts.PartTypeCfg.GetValueOrDefault(type)?.replaceType == ReplaceType.ReplacePart && PartObjMap.TryGetValue(type, out var piece))
            piece.IsActive = shown;
    }

    void Recolor(PartType type)
    {
        if ((_attachMap.GetValueOrDefault(type) ?? PartObjMap.GetValueOrDefault(type))?.Get<MeshRenderer>() is not { } renderer)
            return;
        // In the order of the palette that all pieces share.
        var colors = new Color32[7];
        // Starts from the present palette, so that entries without a new colour keep theirs. A
        // shorter palette leaves the rest at the default.
        renderer.Palette.AsSpan(0, Math.Min(renderer.Palette.Length, colors.Length)).CopyTo(colors);
        if (_clothColors.TryGetValue(type, out var cloth))
            (colors[2], colors[3], colors[4], colors[5], colors[6]) = (cloth.Main, cloth.Trim, cloth.Main, cloth.Main, cloth.Trim);
        // Skin and hair come from their own slots, whatever piece is being coloured. Without a
        // choice the piece keeps its colour.
        colors[0] = ChosenColor(PartType.SkinColor) ?? colors[0];
        colors[1] = ChosenColor(PartType.HairPrimaryColor) ?? colors[1];
        renderer.Palette = colors;
    }

    Color32? ChosenColor(PartType type) =>
        sourcePartList.TryGetValue(type, out var part) && ConfigLoader.AvatarColorMap.TryGetValue(part, out var color)
            ? new Color32((byte)color.rgb[0], (byte)color.rgb[1], (byte)color.rgb[2])
            : null;

    async Task<T?> Load<T>(string address) where T : class
    {
        if (address == "")
            return null;
        var handle = LoaderManager.LoadAssetAsyncHandle<T>(address);
        await handle;
        // OnDestroy has already run by then and won't see this handle, so it is released here.
        if (IsDestroyed)
            handle.Release();
        else
            _assetHandles.Add(handle);
        return handle.Get<T>();
    }
}
