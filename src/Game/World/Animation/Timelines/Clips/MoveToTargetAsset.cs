using System.Numerics;
using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>
/// Carries somebody to whom or what the timeline is about: a neighbour to the target of his skill, the player to the thing that he
/// uses.
/// </summary>
public sealed class MoveToTargetAsset : TimelineClipAsset
{
    /// <summary>The share of the way that is left in the end: 0 leads to the target, 1 nowhere.</summary>
    public float distanceToTarget;

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new MoveToTargetClip(distanceToTarget);

    sealed class MoveToTargetClip(float left) : TimelineBehaviour
    {
        (Vector3 From, Vector3 To)? way;

        public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime)
        {
            if ((bound as SceneObject)?.Get<NetEntity>() is not { } body)
                return;
            if (way == null && FindTarget(body) is { } target)
            {
                var from = body.Transform.Position;
                way = (from, new Vector3(float.Lerp(target.X, from.X, left), target.Y, float.Lerp(target.Z, from.Z, left)));
            }
            if (way is not var (start, end))
                return;
            var place = Vector3.Lerp(start, end, Math.Clamp(time / duration, 0, 1));
            if (body is PlayerController player)
                player.Motor.SetPosition(place);
            else
                body.Transform.Position = place;
        }

        public override void OnClipEnd() => way = null;

        /// <summary>Null for somebody whom another game moves, and where there is no target.</summary>
        static Vector3? FindTarget(NetEntity body) => body switch
        {
            PlayerController { TimelineComp.TargetNetId: var thing } => NetEntityManager.GetTransformByNetId(thing)?.Position,
            MonsterController { IsMasterClient: true, Data.ServerAnimStateData: { } told } =>
                NetEntityManager.GetTransformByNetId(told.SkillTargetId)?.Position ?? (told.SkillTargetPos is var place && place != default ? place : null),
            _ => null,
        };
    }
}
