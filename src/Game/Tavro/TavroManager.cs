/*
 * Moves the registered motors and movers in fixed steps and blends their poses in the frames
 * between. OnFixedUpdate puts each transform where the last step ended, simulates, then sets
 * motors and physics-driven movers back to where the step began. OnLateUpdate leads them from the
 * initial to the transient pose by the time passed, so the picture runs behind the simulation by
 * up to one step. The transient pose is the true one; what the transform shows between steps is
 * only for the eye and is overwritten before the next step.
 */
using System.Numerics;
using Engine;
using Veyra.Framework.Core;

namespace Veyra.Runtime.Tavro;

/// Steps all character motors and moving platforms together, and shows them between the steps.
public sealed class TavroManager : BaseManager<TavroManager>
{
    /// <summary>
    /// Static, so motors and movers can register before the manager exists. The lists do not
    /// filter: who registers twice is stepped twice and must unregister twice.
    /// </summary>
    static readonly List<CharacterMotor> _characterMotors = [];
    static readonly List<PhysicsMover> _physicsMovers = [];

    /// <summary>
    /// With -1 in both fields the factor comes out negative before the first step and is clamped to
    /// 0, so the initial poses are shown.
    /// </summary>
    double _lastCustomInterpolationStartTime = -1;
    float _lastCustomInterpolationDeltaTime = -1;

    public override int Priority => ManagerPriority.Tavro;

    public TavroSettings Settings { get; private set; } = new();

    public static void RegisterCharacterMotor(CharacterMotor motor) => _characterMotors.Add(motor);

    public static void UnregisterCharacterMotor(CharacterMotor motor) => _characterMotors.Remove(motor);

    public static void RegisterPhysicsMover(PhysicsMover mover) => _physicsMovers.Add(mover);

    public static void UnregisterPhysicsMover(PhysicsMover mover) => _physicsMovers.Remove(mover);

    /// <summary>
    /// List throws when its capacity is set below its count, so the count is the floor: asked for
    /// 10 with 50 registered, it becomes 50.
    /// </summary>
    public static void SetCharacterMotorsCapacity(int capacity) => _characterMotors.Capacity = Math.Max(capacity, _characterMotors.Count);

    public static void SetPhysicsMoversCapacity(int capacity) => _physicsMovers.Capacity = Math.Max(capacity, _physicsMovers.Count);

    protected override Task OnInit()
    {
        // A new object replaces the settings made with the manager; a reference taken before this
        // no longer has effect.
        Settings = new TavroSettings();
        return Task.CompletedTask;
    }

    protected override void OnFixedUpdate()
    {
        if (!Settings.AutoSimulation)
            return;
        PreSimulationInterpolationUpdate();
        Simulate(Time.Delta);
        PostSimulationInterpolationUpdate(Time.Delta);
    }

    protected override void OnLateUpdate()
    {
        if (Settings.Interpolate)
            CustomInterpolationUpdate();
    }

    /// Undoes what was shown since the last step.
    static void PreSimulationInterpolationUpdate()
    {
        // These loops use foreach, which throws if the list changes meanwhile, so BeginStep must
        // not register or unregister anybody.
        foreach (var motor in _characterMotors)
        {
            motor.BeginStep();
            motor.Transform.SetPose(motor.TransientPosition, motor.TransientRotation);
        }
        foreach (var mover in _physicsMovers)
        {
            mover.BeginStep();
            mover.Transform.SetPose(mover.TransientPosition, mover.TransientRotation);
        }
    }

    /// Who comes during the step waits for the next; who leaves is no longer asked.
    static void Simulate(float deltaTime)
    {
        // The counts from the start keep out those appended during the step; the live count in
        // each condition keeps the index inside the list when somebody leaves.
        var (motors, movers) = (_characterMotors.Count, _physicsMovers.Count);
        // The order matters: movers settle their velocity first, motors run phase 1 while the
        // movers still stand at their old poses, then the movers go to their goals, and phase 2
        // meets them there.
        for (var i = 0; i < movers && i < _physicsMovers.Count; i++)
            _physicsMovers[i].VelocityUpdate(deltaTime);
        for (var i = 0; i < motors && i < _characterMotors.Count; i++)
            _characterMotors[i].UpdatePhase1(deltaTime);
        for (var i = 0; i < movers && i < _physicsMovers.Count; i++)
            _physicsMovers[i].Transform.SetPose(_physicsMovers[i].TransientPosition, _physicsMovers[i].TransientRotation);
        for (var i = 0; i < motors && i < _characterMotors.Count; i++)
        {
            var motor = _characterMotors[i];
            motor.UpdatePhase2(deltaTime);
            // Set inside the loop, so that the motors after this one find it at its new place.
            motor.Transform.SetPose(motor.TransientPosition, motor.TransientRotation);
        }
    }

    void PostSimulationInterpolationUpdate(float deltaTime)
    {
        _lastCustomInterpolationStartTime = Time.Now;
        _lastCustomInterpolationDeltaTime = deltaTime;
        // Back to the start of the step, from where the interpolation leads to the transient pose.
        foreach (var motor in _characterMotors)
            motor.Transform.SetPose(motor.InitialTickPosition, motor.InitialTickRotation);
        foreach (var mover in _physicsMovers)
            if (mover.MoveWithPhysics)
            {
                // The body has to travel from the initial pose to the goal through MoveTo; left at
                // the goal, it would have no way to go. Movers without MoveWithPhysics stay at the
                // goal set in Simulate.
                mover.Transform.SetPose(mover.InitialTickPosition, mover.InitialTickRotation);
                mover.Body.MoveTo(mover.TransientPosition, mover.TransientRotation);
            }
    }

    void CustomInterpolationUpdate()
    {
        // The share of the step that has passed: with a step of 0.02 s, 0.005 s after it the
        // factor is 0.25. The clamp holds the goal when the next step is late, instead of running
        // past it.
        var factor = (float)Math.Clamp((Time.Now - _lastCustomInterpolationStartTime) / _lastCustomInterpolationDeltaTime, 0, 1);
        foreach (var motor in _characterMotors)
            motor.Transform.SetPose(
                Vector3.Lerp(motor.InitialTickPosition, motor.TransientPosition, factor),
                Quaternion.Slerp(motor.InitialTickRotation, motor.TransientRotation, factor));
        foreach (var mover in _physicsMovers)
        {
            var position = Vector3.Lerp(mover.InitialTickPosition, mover.TransientPosition, factor);
            var rotation = Quaternion.Slerp(mover.InitialTickRotation, mover.TransientRotation, factor);
            mover.Transform.SetPose(position, rotation);
            // How far the mover went since it was last shown, not since the last step. Both deltas
            // need the old pose, so it is replaced only after them.
            mover.PositionDeltaFromInterpolation = position - mover.LatestInterpolationPosition;
            // The conjugate of a unit quaternion is its inverse, so the last shown rotation times
            // this delta gives the new one.
            mover.RotationDeltaFromInterpolation = Quaternion.Conjugate(mover.LatestInterpolationRotation) * rotation;
            (mover.LatestInterpolationPosition, mover.LatestInterpolationRotation) = (position, rotation);
        }
    }
}
