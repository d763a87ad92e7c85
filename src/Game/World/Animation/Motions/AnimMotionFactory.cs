/*
 * Takes motions from ReferencePool and sets the way they move. Each overload serves one motion
 * type; for another type it logs an error and returns a DefaultAnimMotion, so the caller can still
 * initialize, update and stop the result. BaseAnimMotion.Stop gives the instance back to the pool.
 */
using System.Numerics;

namespace Veyra.World.Animation;

/// <summary>Creates the motions that move NPCs along with an animation. Call Initialize on the result before use.</summary>
public static class AnimMotionFactory
{
    public enum MotionType { Default, Direction, DirectionCurve }

    public static BaseAnimMotion CreateMotion(MotionType motionType, Vector3 direction)
    {
        if (motionType != MotionType.Direction)
            return Refuse(motionType);
        var motion = ReferencePool.Get<DirectionAnimMotion>();
        motion.Direction = direction;
        return motion;
    }

    /// <summary>
    /// A null curve is accepted here, but the motion then leaves the body where it is.
    /// </summary>
    public static BaseAnimMotion CreateMotion(MotionType motionType, Vector3 direction, Curve? curve)
    {
        if (motionType != MotionType.DirectionCurve)
            return Refuse(motionType);
        var motion = ReferencePool.Get<DirectionCurveAnimMotion>();
        motion.Direction = direction;
        motion.Curve = curve;
        return motion;
    }

    static DefaultAnimMotion Refuse(MotionType type)
    {
        MLog.Error?.Log(LogModule.Animation + "AnimMotionFactory CreateMotion: motion type " + type.ToString()
            + " doesn't have implemation");
        return ReferencePool.Get<DefaultAnimMotion>();
    }
}
