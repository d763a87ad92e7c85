using Engine.Drawing;
using Veyra.Config;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Stage.Avatar;

/// <summary>Shows distant characters, or those beyond the limit, with simpler meshes.</summary>
public sealed partial class BodyPartsMap
{
    const double LodInterval = 0.5;

    /// <summary>
    /// Factor for the distance limit for characters shown in full detail, so that they don't switch repeatedly at the limit.
    /// </summary>
    const float Slack = 1.2f;

    static Dictionary<string, string>? farModels, nearModels;

    AvatarLodConfig? lodConfig;
    double lodTime;
    bool isInFull = true;

    /// <summary>Returns the camera whose distance determines the level of detail, or null if there is none.</summary>
    internal static Func<Transform?> FindEye { get; set; } = static () => null;

    /// <summary>
    /// Sets whether the level of detail depends on the distance. If not, which is the default, the character is always shown in full
    /// detail.
    /// </summary>
    public async Task SetOpenLod(bool open) =>
        lodConfig = open ? await LoaderManager.LoadAssetAsync<AvatarLodConfig>("Config/AvatarLod/AvatarLodConfig.asset") : null;

    /// <summary>Updates the level of detail. Called in each frame, but only checks every half second.</summary>
    public void CheckLod(ulong netId)
    {
        if (lodConfig == null || Time.UnscaledNow - lodTime < LodInterval || FindEye().Alive() is not { } eye)
            return;
        lodTime = Time.UnscaledNow;
        var quality = Define.presetQuality;
        var isNear = Vector3.Distance(eye.Position, Transform.Position) <= lodConfig.GetLod1Distance(quality) * (isInFull ? Slack : 1);
        if (!isNear)
            AvatarBodyPartsCenter.Remove(netId);
        SetLOD(isNear && AvatarBodyPartsCenter.SetLod0Avatar(netId, lodConfig.GetLod0MaxCount(quality)) ? 0 : 1);
    }

    public void SetLOD(int level)
    {
        if (farModels == null)
        {
            var parts = ConfigLoader.AvatarPartMap.Values.Where(static part => part.lod1Model != "").DistinctBy(static part => part.model)
                .ToArray();
            farModels = parts.ToDictionary(static part => part.model, static part => part.lod1Model);
            nearModels = parts.ToDictionary(static part => part.lod1Model, static part => part.model);
        }
        var wasInFull = isInFull;
        isInFull = level == 0;
        var models = isInFull ? nearModels! : farModels;
        foreach (var (type, piece) in PartObjMap)
            if (type != PartType.HairStyle && (type != PartType.Head || !HasFace))
                Change(piece, models);
        foreach (var attached in attachMap.Values)
            Change(attached, models);
        FitHair().Forget();
        if (wasInFull != isInFull && HasFace)
        {
            ShapeHead().Forget();
            HidePart(-1);
        }
    }

    static void Change(Engine.SceneObject piece, Dictionary<string, string> models)
    {
        if (piece.Get<MeshRenderer>() is { Mesh: { } mesh } renderer && models.TryGetValue(mesh.Name, out var other))
            Change(renderer, mesh, other).Forget();
    }

    /// <summary>Replaces a mesh by its version for the other level of detail. The clothes may have changed while it was loading.</summary>
    static async Task Change(MeshRenderer renderer, Mesh mesh, string other)
    {
        if (await LoaderManager.LoadAssetAsync<Mesh>(other) is { } wanted && !renderer.IsDestroyed && renderer.Mesh == mesh)
            renderer.Mesh = wanted;
    }
}
