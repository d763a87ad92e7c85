using System.Numerics;
using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>
/// Moves a character towards the timeline's target: an NPC towards the target of its skill, the player towards the object in use.
/// </summary>
public sealed class MoveToTargetAsset : TimelineClipAsset
{
    /// <summary>Share of the way that is left at the end: 0 ends at the target, 1 stays at the start.</summary>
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

        /// <summary>Returns null if there is no target, or if another client controls the character.</summary>
        static Vector3? FindTarget(NetEntity body) => body switch
        {
            PlayerController { TimelineComp.TargetNetId: var thing } => NetEntityManager.GetTransformByNetId(thing)?.Position,
            MonsterController { IsMasterClient: true, Data.ServerAnimStateData: { } told } =>
                NetEntityManager.GetTransformByNetId(told.SkillTargetId)?.Position
                    ?? (told.SkillTargetPos is var place && place != default ? place : null),
            _ => null,
        };
    }
}
