using System.Numerics;
using Engine.Animation;
using Engine.Assets;
using Engine.Physics;

namespace Veyra.World.Animation;

/// <summary>
/// Plays a movement on a model in a scene, so that designers see it. All fields can be changed while it plays. The template
/// <c>Movement.prefab</c> is an example.
/// </summary>
#pragma warning disable CS8981, IDE1006 // Templates know the class by this name.
public sealed class animtest : Behaviour
#pragma warning restore CS8981, IDE1006
{
    Transition? lastTransition;
    LayerPlayer layerPlayer = null!;
    PlayState? currentState;
    BaseAnimMotion? currentMotion;
    Vector3 initialPosition;
    double lastPlayTime;
    Action? endCallback;
    bool isOver, isPaused;

    /// <summary>The body that moves. Null for one that is already on this object.</summary>
    public Template? model;

    public Transition? transitionAsset;

    public float layerWeight = 1, speed = 1;

    public bool playOnStart = true;

    /// <summary>If true, a movement that ends begins again at once. Movements that loop by themselves aren't stopped.</summary>
    public bool loop = true;

    /// <summary>If true, the movement begins again at its first place, <see cref="replayDelay"/> seconds after its start.</summary>
    public bool autoReplay;

    public float replayDelay = 5;

    /// <summary>
    /// If true, the body moves by <see cref="direction"/> in metres during the movement. The curve gives the share of the way by time.
    /// </summary>
    public bool enableMotion = true;

    public Vector3 direction = Vector3.UnitZ;

    public Curve motionCurve = Curve.Linear;

    /// <summary>Plays the movement from its start.</summary>
    public void PlayTransition()
    {
        if (transitionAsset is not { } transition)
        {
            MLog.Warning?.Log(LogModule.Animation + $"'{Object.Name}' has no transitionAsset, so there is no movement to play.");
            return;
        }
        StopAnimation();
        lastTransition = transition;
        currentState = layerPlayer.Play(transition);
        currentState.NormalizedTime = 0;
        layerPlayer.Layer(0).Weight = layerWeight;
        lastPlayTime = Time.Now;
        RegisterEndCallback();
        if (enableMotion)
            AddMotion();
    }

    public void StopAnimation()
    {
        isOver = isPaused = false;
        StopMotion();
        currentState?.Stop();
        currentState = null;
    }

    /// <summary>Holds the movement until <see cref="ResumeAnimation"/>.</summary>
    public void PauseAnimation() => isPaused = true;

    public void ResumeAnimation() => isPaused = false;

    public void SetSpeed(float newSpeed) => speed = newSpeed;

    /// <summary>Returns the time as a share of the movement's length, or 0 if nothing plays.</summary>
    public float GetNormalizedTime() => currentState?.NormalizedTime ?? 0;

    public bool IsPlaying() => currentState is { IsPlaying: true };

    /// <summary>Sets what is called at the end of each movement, also of the one that plays now.</summary>
    public void AddEndCallback(Action callback) => endCallback = callback;

    /// <summary>Notices the end of the present movement.</summary>
    public void RegisterEndCallback()
    {
        if (currentState != null)
            currentState.End = () =>
            {
                isOver = true;
                TriggerEndCallback();
            };
    }

    public void TriggerEndCallback() => endCallback?.Invoke();

    /// <summary>Moves the body by <see cref="direction"/> during the present movement.</summary>
    public void AddMotion() => AddCustomMotion(direction, null);

    /// <summary>
    /// Moves the body by another way in metres during the present movement. Without a curve, <see cref="motionCurve"/> is used.
    /// </summary>
    public void AddCustomMotion(Vector3 customDirection, Curve? customCurve)
    {
        StopMotion();
        if (currentState == null)
            return;
        currentMotion = AnimMotionFactory.CreateMotion(AnimMotionFactory.MotionType.DirectionCurve, customDirection,
            customCurve ?? motionCurve);
        currentMotion.Initialize(currentState, Transform, Get<RigidBody>());
    }

    public void ResetPosition() => Transform.Position = initialPosition;

    protected override void Start()
    {
        initialPosition = Transform.Position;
        layerPlayer = model?.Instantiate(Transform).GetOrAdd<LayerPlayer>() ?? Object.GetOrAdd<LayerPlayer>();
        if (playOnStart)
            PlayTransition();
    }

    protected override void Update()
    {
        if (transitionAsset != lastTransition && transitionAsset != null)
            PlayTransition();
        if (currentState == null)
            return;
        currentState.Speed = isPaused ? 0 : speed;
        if (loop ? !isOver : !autoReplay || Time.Now - lastPlayTime < replayDelay)
            return;
        if (!loop)
            ResetPosition();
        PlayTransition();
    }

    protected override void LateUpdate() => currentMotion?.UpdateMotion();

    protected override void OnDestroy() => StopAnimation();

    void StopMotion()
    {
        currentMotion?.Stop();
        currentMotion = null;
    }
}
