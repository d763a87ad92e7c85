/*
 * Builds a skeleton with a skin and a shadow renderer once per body, then reuses it for successive
 * people of the same kind. Make leaves it hidden, Join dresses, places and shows it, and Leave
 * hides it again. In between, Follow copies the clip progress held by the entity, until Fall hands
 * the bones to a ragdoll.
 */
using Engine.Animation;
using Engine.Drawing;

namespace CitySim.Crowd.Bodies;

/// <summary>A person of the crowd as scene objects: bones that can be moved, in the same clothes and pose.</summary>
public sealed class PersonBody : Component
{
    static readonly Material cloth = new("Standard", "CLOTH");

    readonly RagdollBody limbs = new();
    CrowdFigure figure = null!;
    MeshLevel[] levels = [];
    MeshRenderer skin = null!, shadow = null!;
    Transition[] moves = [];
    PlayState? playing;
    CrowdMove move;
    Ragdoll? ragdoll;

    public Entity Owner { get; private set; }

    /// <summary>Plays the same movement as the crowd until the game takes over the person.</summary>
    public LayerPlayer Animation { get; private set; } = null!;

    public Transform Hips => skin.Bones[0];

    public bool IsRagdoll => ragdoll.Alive() != null;

    internal int Kind { get; private set; }

    internal static PersonBody Make(CrowdCatalogue catalogue, int kind)
    {
        var body = new SceneObject("Person", active: false).Add<PersonBody>();
        body.Kind = kind;
        body.figure = catalogue.Figures[kind];
        // Follow indexes this array by CrowdMove, so the figure's clips must be in the order of
        // that enum.
        body.moves = Array.ConvertAll(body.figure.Clips, static clip => new Transition { Motions = [new() { Clip = clip }] });
        var offsets = body.figure.Outfits[0].Levels[0].Mesh.Data.BoneOffsets;
        var bones = new Transform[catalogue.Bones.Length];
        // A parent must come before its children in the catalogue, because its transform is looked
        // up here while the array is still being filled.
        for (var i = 0; i < bones.Length; i++)
        {
            var parent = catalogue.Parents[i];
            bones[i] = new SceneObject(catalogue.Bones[i], parent < 0 ? body.Transform : bones[parent]).Transform;
            // Offsets hold the negated rest position, so parent minus child gives the local
            // position: for heights 1 and 1.4, -1 - -1.4 = 0.4. Only translations are used.
            bones[i].LocalPosition = (parent < 0 ? Vector3.Zero : offsets[parent].Translation) - offsets[i].Translation;
        }
        body.Animation = body.Object.Add<LayerPlayer>();
        body.skin = body.Object.Add<MeshRenderer>();
        body.skin.Material = cloth;
        body.skin.Bones = bones;
        body.skin.Shadows = ShadowMode.None;
        // Sharing the bones keeps the shadow in the skin's pose, while its mesh stays the same at
        // every level of detail.
        body.shadow = new SceneObject("Shadow", body.Transform).Add<MeshRenderer>();
        body.shadow.Bones = bones;
        body.shadow.Shadows = ShadowMode.Only;
        return body;
    }

    /// <summary>Takes over a person in the middle of a movement.</summary>
    internal void Join(Entity owner, Color32[] colors, int outfit, in AnimationStateComponent animation, in LocalTransform place)
    {
        Owner = owner;
        levels = figure.Outfits[outfit].Levels;
        shadow.Mesh = figure.Outfits[outfit].Caster;
        skin.Palette = colors;
        Transform.LocalScale = new Vector3(place.Scale);
        Transform.SetPose(place.Position, place.Rotation);
        // Needs the levels and the pose set above, since it measures the distance from the
        // transform.
        ShowLevel();
        Object.IsActive = true;
        Follow(animation);
        Animation.TakePose();
    }

    internal void Leave()
    {
        ragdoll.Alive()?.DestroyNow();
        ragdoll = null;
        limbs.TakeDown();
        Animation.Stop();
        // Makes the next Follow start a clip even if the new person has the same move as the last
        // one.
        playing = null;
        Object.IsActive = false;
        Owner = Entity.None;
    }

    internal void Follow(in AnimationStateComponent animation)
    {
        if (playing == null || animation.Move != move)
        {
            move = animation.Move;
            playing = Animation.Play(moves[(int)move]);
            // The clip must not advance by itself; its time comes from the entity's Share on each
            // call.
            playing.Speed = 0;
        }
        playing.NormalizedTime = animation.Share;
    }

    /// <summary>Turns the body into a ragdoll with this velocity and rotation.</summary>
    internal void Fall(Vector3 velocity, Vector3 spin)
    {
        limbs.Build(Transform, new BodyBones(Transform), figure.Ragdoll!, "PlayerBones");
        ragdoll = Object.Add<Ragdoll>();
        ragdoll.Model = Transform;
        ragdoll.Enable(velocity, spin);
    }

    /// <summary>Chooses the level of detail that the crowd would use at this distance.</summary>
    internal void ShowLevel()
    {
        // Without a main camera the distance falls back to the quality setting's minimum.
        var distance = MathF.Max(Graphics.Quality.Closest, Camera.Main is { } camera
            ? Vector3.Distance(camera.Transform.Position, Transform.Position) * camera.DistanceScale : 0);
        var level = 0;
        // With limits of 10 and 30 and a third level, 10 still gives level 0, 20 gives 1 and 100
        // gives 2, as the last level has no limit.
        while (level < levels.Length - 1 && distance > levels[level].Until)
            level++;
        skin.Mesh = levels[level].Mesh;
    }
}
