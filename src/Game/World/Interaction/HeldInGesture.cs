using Veyra.Base.Authored;

namespace Veyra.World.Interaction;

/// <summary>Puts the object that belongs to an animation on furniture into the character's hand, such as a glass.</summary>
public sealed class HeldInGesture(Transform body)
{
    static readonly (Vector3 Place, System.Numerics.Quaternion Turn) grip =
        (new(0, -0.045f, 0.01f), Angles.ToRotation(new Vector3(90, 0, 0)));

    SceneObject? model;
    string shown = "";

    /// <summary>Shows the object of an animation, or none. Can be called in each frame.</summary>
    public void Show(string animation)
    {
        var template = FlagData.HeldTemplateDB.GetValueOrDefault(animation) ?? "";
        if (template == shown)
            return;
        shown = template;
        model.Alive()?.Destroy();
        model = null;
        if (template != "")
            Load(template).Forget();
    }

    async Task Load(string template)
    {
        var made = await LoaderManager.InstantiateAsync(template);
        if (made == null || shown != template || model != null || body.Alive()?.FindDeep("weapon_holder") is not { } hand)
        {
            made?.Destroy();
            return;
        }
        model = made;
        made.Transform.SetParent(hand, keepWorldPose: false);
        made.Transform.SetLocalPose(grip.Place, grip.Turn);
    }
}
