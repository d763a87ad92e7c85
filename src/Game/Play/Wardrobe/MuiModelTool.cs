using System.Numerics;
using Veyra.Protocol;
using Gender = Veyra.Config.ConfigEnum.Gender;

namespace Veyra.Play.Wardrobe;

/// Shows people on screens, each on a stage of his own far above the city.
public sealed class MuiModelTool : BaseManager<MuiModelTool>
{
    const string ModelPath = "Prefab/Character/Base/DressUpRole.prefab";

    /// Metres from one stage to the next, so that none sees another.
    const float Apart = 50;

    readonly Dictionary<int, ModelPart> models = [];
    int last;

    /// Whoever shows him clears him, by his index. Null when the stage is missing.
    public static async Task<ModelPart?> ShowModel(Gender gender, IEnumerable<AvatarPart> parts, int width, int height,
        bool lookBody = true)
    {
        var tool = p_instance!;
        var index = ++tool.last;
        if (await LoaderManager.InstantiateAsync(ModelPath, new Vector3(index % 100 * Apart, 1000, 0), Quaternion.Identity, Vector3.One,
            null)
            is not { } stage)
            return null;
        var model = tool.models[index] = new ModelPart(index, stage, gender, width, height);
        model.Body.SetGender(gender);
        if (lookBody)
            model.LookBody();
        else
            model.LookFace();
        await model.Body.ApplyPartList(parts);
        return model;
    }

    public static void ClearModel(int index)
    {
        if (p_instance!.models.Remove(index, out var model))
            model.Dispose();
    }

    protected override void OnUpdate(float deltaTime)
    {
        foreach (var model in models.Values)
            model.Refresh();
    }

    protected override void OnShutdown()
    {
        foreach (var model in models.Values)
            model.Dispose();
        models.Clear();
    }
}
