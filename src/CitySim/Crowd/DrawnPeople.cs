using Engine.Drawing;

namespace CitySim.Crowd;

/// <summary>Draws the crowd with a soft shadow under each person. All people are added again in each frame.</summary>
public sealed class DrawnPeople
{
    /// <summary>
    /// Horizontal distance in metres from the camera within which a person isn't drawn, because the body would fill the picture.
    /// </summary>
    const float TooNear = 1.25f;

    /// <summary>If the camera is higher than this above a person's feet, in metres, the person is drawn at any distance.</summary>
    const float Tall = 2.1f;

    /// <summary>Distance in metres up to which movements are interpolated.</summary>
    const float Smooth = 16;

    /// <summary>Distance in metres up to which people cast shadows.</summary>
    const float ShadowReach = 40;

    /// <summary>Distance in metres up to which people are drawn.</summary>
    const float Reach = 170;

    /// <summary>Width in metres of the soft shadow below a person.</summary>
    const float ShadowWidth = 0.5f;

    readonly MovingCopies[][] outfits;
    readonly MovingCopies shadows;
    Vector3 eye;
    float reach, shadowReach;

    public DrawnPeople(CrowdPoses poses)
    {
        Poses = poses;
        var catalogue = poses.Catalogue;
        Root = new SceneObject("People");
        var cloth = new Material("Standard", "CLOTH") { Palette = catalogue.Colors };
        outfits = Array.ConvertAll(catalogue.Figures, figure => Array.ConvertAll(figure.Outfits, outfit =>
        {
            var copies = Add([.. outfit.Levels, new MeshLevel(Mesh.Square, Reach, poses.Afar.Material)], cloth);
            (copies.Caster, copies.ShadowReach) = (outfit.Caster, ShadowReach);
            return copies;
        }));
        shadows = Add(catalogue.Shadow, Material.Standard);
        shadows.Shadows = ShadowMode.None;
        Graphics.Poses = poses.Poses;
    }

    public CrowdPoses Poses { get; }

    /// <summary>Scene object that holds the crowd: switch it off to hide the people, destroy it to remove them.</summary>
    public SceneObject Root { get; }

    public void Clear()
    {
        foreach (var figure in outfits)
            foreach (var copies in figure)
                copies.Clear();
        shadows.Clear();
        eye = Camera.Main?.Transform.Position ?? default;
        reach = outfits[0][0].Reach;
        shadowReach = shadows.Reach;
    }

    public void Add(in PedestrianSkinComponent skin, in AnimationStateComponent animation, in LocalTransform at, bool isOnGround = true)
    {
        var distance = Vector3.Distance(eye, at.Position);
        if (distance > reach)
            return;
        var place = Matrix4x4.CreateScale(at.Scale) * Matrix4x4.CreateFromQuaternion(at.Rotation);
        place.Translation = at.Position;
        if (!IsInFace(eye - at.Position))
            outfits[skin.Figure][skin.Outfit].Add(new MovingCopy(place)
            {
                Seed = Poses.PictureOf(animation, skin),
                FirstColor = skin.FirstColor, Pose = Poses.At(animation, skin.Figure, distance < Smooth),
            });
        if (isOnGround && distance < shadowReach)
            AddShadow(place);
    }

    static bool IsInFace(Vector3 eye) => eye.X * eye.X + eye.Z * eye.Z < TooNear * TooNear && eye.Y is > 0 and < Tall;

    /// <summary>Adds the soft shadow of a person whose body is drawn elsewhere.</summary>
    public void AddShadow(Vector3 place)
    {
        if (Vector3.Distance(eye, place) < shadowReach)
            AddShadow(Matrix4x4.CreateTranslation(place));
    }

    void AddShadow(in Matrix4x4 place) => shadows.Add(new MovingCopy(Matrix4x4.CreateScale(ShadowWidth, 1, ShadowWidth) * place));

    MovingCopies Add(MeshLevel[] levels, Material material)
    {
        var copies = new SceneObject("copies", Root.Transform).Add<MovingCopies>();
        copies.Levels = levels;
        copies.Material = material;
        copies.Shadows = ShadowMode.Cast;
        return copies;
    }
}
