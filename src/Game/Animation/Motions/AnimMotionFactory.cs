/*
 * Takes motions from the ReferencePool and sets their direction and curve. Each overload serves a
 * single type: the one without a curve makes Direction, the other DirectionCurve. Other
 * combinations, such as DirectionCurve without the curve argument, are logged and give a
 * DefaultAnimMotion, so callers can use the result without a null check. Whoever gets a motion
 * returns it to the pool with Stop.
 */
using System.Numerics;
using Engine;
using Veyra.Framework.Lib;
using Veyra.MLogRuntime;

namespace Veyra.Gameplay.Modules.BigWorld;

/// The motions come without a target: Initialize gives them one.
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

    public static BaseAnimMotion CreateMotion(MotionType motionType, Vector3 direction, Curve? curve)
    {
        if (motionType != MotionType.DirectionCurve)
            return Refuse(motionType);
        var motion = ReferencePool.Get<DirectionCurveAnimMotion>();
        (motion.Direction, motion.Curve) = (direction, curve);
        return motion;
    }

    static DefaultAnimMotion Refuse(MotionType type)
    {
        MLog.Error?.Log(LogModule.Animation + "AnimMotionFactory CreateMotion: motion type " + type.ToString() + " doesn't have implemation");
        return ReferencePool.Get<DefaultAnimMotion>();
    }
}
