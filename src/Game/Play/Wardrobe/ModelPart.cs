/*
 * Wraps one preview stage with its character, camera and render target. The constructor activates
 * the model of the given gender and points the camera at the target, whose texture ShowIn puts
 * behind an element. MuiModelTool creates the instances, calls Refresh on each update to switch
 * the camera, and disposes them. A look method should be called to place the camera, and the stage
 * must contain the names that Find asks for.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Interface;
using Gender = Veyra.Config.ConfigEnum.Gender;
using SceneObject = Engine.SceneObject;

namespace Veyra.Play.Wardrobe;

/// <summary>
/// A character on a separate stage, whose picture is shown in an element. It is only rendered while the element is visible.
/// </summary>
public sealed class ModelPart : IDisposable
{
    readonly SceneObject stage;
    readonly Camera camera;
    Element? shownBy;

    internal ModelPart(int index, SceneObject stage, Gender gender, int width, int height)
    {
        this.index = index;
        this.stage = stage;
        Gender = gender;
        Find("Model_Male").Object.IsActive = gender == Gender.Male;
        Find("Model_Female").Object.IsActive = gender == Gender.Female;
        var model = Find(gender == Gender.Female ? "Model_Female" : "Model_Male").Object;
        // Reuses the component if the prefab already has one.
        Body = model.GetOrAdd<BodyPartsMap>();
        Animator = model.Get<LayerPlayer>()!;
        rt = new RenderTarget(width, height, "preview");
        // Inactive objects are searched too, so the camera is found even if the prefab has it
        // switched off.
        camera = stage.GetInChildren<Camera>(includeInactive: true)!;
        (camera.Target, camera.Light) = (rt, Daylight.Studio);
    }

    /// <summary>Index of the model in <see cref="MuiModelTool"/>, which is needed to remove it.</summary>
    public int index { get; }

    public RenderTarget rt { get; }

    public Gender Gender { get; }

    public BodyPartsMap Body { get; }

    public LayerPlayer Animator { get; }

    public void ShowIn(Element element)
    {
        shownBy = element;
        element.Style.BackgroundImage = new TexturePicture(rt.Texture);
    }

    public void LookBody() => LookFrom("BodyCam");

    public void LookFace() => LookFrom("FaceCam");

    public void Dispose()
    {
        // The element lets go of the texture before the render target behind it is disposed.
        if (shownBy != null)
            shownBy.Style.BackgroundImage = null;
        stage.Alive()?.Destroy();
        rt.Dispose();
    }

    internal void Refresh()
    {
        // An element without a root isn't part of a displayed tree. Otherwise one hidden ancestor
        // is enough to stop rendering, so the loop climbs until it finds one or reaches the top.
        var isSeen = shownBy?.Root != null;
        for (var above = shownBy; above != null && isSeen; above = above.Parent)
            isSeen = above.IsShown;
        if (!camera.IsDestroyed)
            camera.IsEnabled = isSeen;
    }

    void LookFrom(string place)
    {
        // Attaches the camera to a marker such as FemaleFaceCam and resets its local pose, so it
        // takes over the marker's position and direction.
        camera.Transform.SetParent(Find((Gender == Gender.Female ? "Female" : "Male") + place));
        camera.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
    }

    Transform Find(string name) => stage.Transform.Find(name) ?? throw new InvalidDataException($"The stage for previews has no {name}.");
}
