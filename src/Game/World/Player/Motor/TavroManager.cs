/*
 * Runs the physics step for the registered character motors and platforms, and smooths their
 * movement between steps. A fixed update puts the transforms on the simulated poses, lets the
 * platforms choose their goals and moves the motors in two phases, with the platforms' own move
 * between them. It then sets the motors back to the start of the step. Late updates blend from
 * there to the result, using the start time and length kept from the last step.
 */
using System.Numerics;

namespace Veyra.World.Player;

/// <summary>Simulates all character motors and moving platforms, and interpolates their poses between physics steps.</summary>
public sealed class TavroManager : BaseManager<TavroManager>
{
    /// <summary>
    /// Motors run in the order of registration. Duplicates aren't filtered out: a motor added twice
    /// would run twice in a step.
    /// </summary>
    static readonly List<CharacterMotor> characterMotors = [];
    static readonly List<PhysicsMover> physicsMovers = [];

    /// <summary>
    /// While both are -1, before the first step, the factor is 0: at 5 s, (5 + 1) / -1 is -6, which
    /// is clamped.
    /// </summary>
    double lastCustomInterpolationStartTime = -1;
    float lastCustomInterpolationDeltaTime = -1;

    public override int Priority => ManagerPriority.Tavro;

    public TavroSettings Settings { get; private set; } = new();

    public static void RegisterCharacterMotor(CharacterMotor motor) => characterMotors.Add(motor);

    public static void UnregisterCharacterMotor(CharacterMotor motor) => characterMotors.Remove(motor);

    public static void RegisterPhysicsMover(PhysicsMover mover) => physicsMovers.Add(mover);

    public static void UnregisterPhysicsMover(PhysicsMover mover) => physicsMovers.Remove(mover);

    /// <summary>
    /// A list throws if its capacity is set below its count, so a smaller request is raised.
    /// </summary>
    public static void SetCharacterMotorsCapacity(int capacity) => characterMotors.Capacity = Math.Max(capacity, characterMotors.Count);

    public static void SetPhysicsMoversCapacity(int capacity) => physicsMovers.Capacity = Math.Max(capacity, physicsMovers.Count);

    protected override Task OnInit()
    {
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

    /// <summary>Resets all transforms from their interpolated pose to the simulated one.</summary>
    static void PreSimulationInterpolationUpdate()
    {
        foreach (var motor in characterMotors)
        {
            motor.BeginStep();
            motor.Transform.SetPose(motor.TransientPosition, motor.TransientRotation);
        }
        foreach (var mover in physicsMovers)
        {
            mover.BeginStep();
            mover.Transform.SetPose(mover.TransientPosition, mover.TransientRotation);
        }
    }

    /// <summary>Runs one step. Motors added during the step start with the next one; removed ones are skipped.</summary>
    static void Simulate(float deltaTime)
    {
        // The counts taken here leave out motors and movers that callbacks add, and the second
        // check in each loop covers removals. A foreach would throw if a controller changed its
        // list.
        var motors = characterMotors.Count;
        var movers = physicsMovers.Count;
        for (var i = 0; i < movers && i < physicsMovers.Count; i++)
            physicsMovers[i].VelocityUpdate(deltaTime);
        // The platforms know their goals, but their transforms still stand at the start of the
        // step, like the characters on them.
        for (var i = 0; i < motors && i < characterMotors.Count; i++)
            characterMotors[i].UpdatePhase1(deltaTime);
        for (var i = 0; i < movers && i < physicsMovers.Count; i++)
            physicsMovers[i].Transform.SetPose(physicsMovers[i].TransientPosition, physicsMovers[i].TransientRotation);
        for (var i = 0; i < motors && i < characterMotors.Count; i++)
        {
            var motor = characterMotors[i];
            motor.UpdatePhase2(deltaTime);
            motor.Transform.SetPose(motor.TransientPosition, motor.TransientRotation);
        }
    }

    void PostSimulationInterpolationUpdate(float deltaTime)
    {
        lastCustomInterpolationStartTime = Time.Now;
        lastCustomInterpolationDeltaTime = deltaTime;
        foreach (var motor in characterMotors)
            motor.Transform.SetPose(motor.InitialTickPosition, motor.InitialTickRotation);
        foreach (var mover in physicsMovers)
            if (mover.MoveWithPhysics)
            {
                // The body must travel from the old pose to the new one to push others. Platforms
                // without this flag keep the goal pose from Simulate.
                mover.Transform.SetPose(mover.InitialTickPosition, mover.InitialTickRotation);
                mover.Body.MoveTo(mover.TransientPosition, mover.TransientRotation);
            }
    }

    void CustomInterpolationUpdate()
    {
        // A step of 0.02 s that ran at 10 s gives 0.25 at 10.005 s. The upper limit keeps the pose
        // from overshooting when the next step is late.
        var factor = (float)Math.Clamp((Time.Now - lastCustomInterpolationStartTime) / lastCustomInterpolationDeltaTime, 0, 1);
        foreach (var motor in characterMotors)
            motor.Transform.SetPose(
                Vector3.Lerp(motor.InitialTickPosition, motor.TransientPosition, factor),
                Quaternion.Slerp(motor.InitialTickRotation, motor.TransientRotation, factor));
        foreach (var mover in physicsMovers)
        {
            var position = Vector3.Lerp(mover.InitialTickPosition, mover.TransientPosition, factor);
            var rotation = Quaternion.Slerp(mover.InitialTickRotation, mover.TransientRotation, factor);
            mover.Transform.SetPose(position, rotation);
            // Both deltas need the previous frame's pose, so they come before it is overwritten.
            // The previous rotation times its delta gives the new one.
            mover.PositionDeltaFromInterpolation = position - mover.LatestInterpolationPosition;
            mover.RotationDeltaFromInterpolation = Quaternion.Conjugate(mover.LatestInterpolationRotation) * rotation;
            mover.LatestInterpolationPosition = position;
            mover.LatestInterpolationRotation = rotation;
        }
    }
}
