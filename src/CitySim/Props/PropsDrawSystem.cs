/*
 * Rebuilds the lists of copies to draw from the PropsComponent entities at every update. Each kind
 * gets one pair of MovingCopies on first use, which is kept in a dictionary and refilled from then
 * on. The same loop calls PropBody.Go, so the fall of posts and the time limits on collisions with
 * cars advance here too.
 */
using Engine.Drawing;

namespace CitySim.Props;

/// <summary>Draws objects that were knocked over, and the feet that remain in their places.</summary>
[UpdateIn<PresentationGroup>]
public sealed class PropsDrawSystem : GameSystem
{
    readonly Dictionary<PropKind, (MovingCopies Pieces, MovingCopies Feet)> copies = [];
    Query broken = null!;
    SceneObject? root;

    protected override void OnCreate() => Require(broken = Query().All<PropsComponent>());

    protected override void OnUpdate()
    {
        Clear();
        foreach (var rows in broken)
            foreach (var i in rows)
            {
                ref readonly var props = ref rows.Read<PropsComponent>()[i];
                if (!copies.TryGetValue(props.Prop.Kind, out var own))
                    own = copies[props.Prop.Kind] = (Add(props.Prop.Kind.Piece, ShadowMode.Cast),
                        Add(props.Prop.Kind.Foot, ShadowMode.None));
                // Has to come before the pose is read below, or a falling post would be drawn one
                // frame late.
                props.Body.Go(Time.Delta);
                own.Pieces.Add(new MovingCopy(props.Body.Transform.World));
                own.Feet.Add(new MovingCopy(Matrix4x4.CreateFromQuaternion(props.Prop.Rotation)
                    * Matrix4x4.CreateTranslation(props.Prop.Position)));
            }
    }

    /// <summary>
    /// Without this, the copies of the last update would stay in the lists once updates stop.
    /// </summary>
    protected override void OnStopRunning() => Clear();

    protected override void OnDestroy() => root.Alive()?.DestroyNow();

    void Clear()
    {
        foreach (var (pieces, feet) in copies.Values)
        {
            pieces.Clear();
            feet.Clear();
        }
    }

    MovingCopies Add(MeshLevel[] levels, ShadowMode shadows)
    {
        root ??= new SceneObject("Knocked over");
        var added = new SceneObject("copies", root.Transform).Add<MovingCopies>();
        (added.Levels, added.Shadows) = (levels, shadows);
        return added;
    }
}
