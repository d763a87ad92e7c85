/*
 * Runs the game's player without the game's own start, by stepping the stage in frames of a
 * sixtieth of a second. Enter sets up physics, animations and layers, then loads the managers and
 * the player in Start. Loading goes on only while frames run, so WaitFor steps the stage until a
 * task ends. After that, Hold steers the player by feeding key events, and Box, PutThing and
 * AddCamera furnish the scene. Enter has to come before anything that uses Player.
 */
using System.Reflection;
using Engine.Animation;
using Engine.Assets;
using Engine.Input;
using Engine.Physics;
using Veyra.Base.Authored;
using Veyra.Config;
using Veyra.Protocol;
using SceneObject = Engine.SceneObject;

namespace PicturesTests.Walking;

/// <summary>The game's player on a small ground, steered by keys. Forward is +z.</summary>
static class TestGround
{
    const double FrameLength = 1 / 60d;

    /// <summary>
    /// Set once Start has spawned the player; before that there is no controller to return.
    /// </summary>
    internal static PlayerController Player => PlayerManager.Controller!;

    /// <summary>Loads the player. The content must be built and the stage open.</summary>
    internal static void Enter(string content, Vector3 place, uint gender = 1)
    {
        var loop = GameLoop.Current;
        PhysicsWorld.RunIn(loop);
        Animations.RunIn(loop);
        // The value is dropped; the property is read only for what reading it sets off.
        _ = GameProgram.Parts;
        AssetStore.Open("Content", new ContentFolder(content)).LoadNow("Layers.asset").Get<LayerTable>()!.Define();
        WaitFor(Start(place, gender));
        Settle();
    }

    /// <summary>
    /// Makes runs repeatable, however long loading took: physics steps fall on the same frames, and the player's idle animation starts
    /// anew.
    /// </summary>
    internal static void Settle()
    {
        // Steps on to a multiple of 12 frames, or 0.2 seconds: from frame 27 it takes 9 steps to
        // 36, from 24 none. Rounding absorbs the small errors of the summed time, which would
        // otherwise make the remainder miss 0.
        while (Math.Round(Time.Now / FrameLength) % 12 != 0)
            Stage.Step(FrameLength);
        Player.AnimationComp.Stop(AnimLayers.Base);
        Player.AnimationComp.Play(ConfigEnum.TransitionKey.BaseMove);
    }

    /// <summary>
    /// Drives a task to its end from synchronous code. Merely blocking on it would hang, as its
    /// continuations may need further frames.
    /// </summary>
    internal static void WaitFor(Task task)
    {
        // Gives up after 600 frames, which are 10 seconds of game time, however long they really
        // take.
        for (var i = 0; i < 600 && !task.IsCompleted; i++)
            Stage.Step(FrameLength);
        if (!task.IsCompleted)
            throw new TimeoutException("The task doesn't end.");
        // Throws the task's own exception if it failed, not one wrapped in an AggregateException.
        task.GetAwaiter().GetResult();
    }

    /// <summary>Adds a camera that shows the scene in place of the player's own.</summary>
    internal static Camera AddCamera(float fieldOfView, Vector3 from = default, Vector3 at = default)
    {
        var camera = new SceneObject("side") { Tag = "MainCamera" }.Add<Camera>();
        camera.FieldOfView = fieldOfView;
        // With equal points, as by default, there is no direction to look in, so the camera keeps
        // its initial pose and the caller can place it.
        if (from != at)
        {
            camera.Transform.Position = from;
            camera.Transform.LookAt(at);
        }
        return camera;
    }

    /// <summary>
    /// Makes a solid, visible box. Collider and mesh both get the full size, so the object's scale
    /// stays untouched. The layer decides which rays hit it.
    /// </summary>
    internal static SceneObject Box(Vector3 center, Vector3 size, int color = 0xC9B79C, Vector3 angles = default, string layer = "Grounds")
    {
        var box = new SceneObject("box") { Layer = Layers.Find(layer) };
        box.Transform.SetPose(center, Angles.ToRotation(angles));
        box.Add<BoxCollider>().Size = size;
        // Water is a trigger, so bodies can enter it instead of standing on it.
        box.Get<BoxCollider>()!.IsTrigger = layer == "Water";
        var renderer = box.Add<MeshRenderer>();
        renderer.Mesh = new Mesh(MeshBuilder.Box(size, Color32.Rgb(color)));
        return box;
    }

    /// <summary>Adds a thing of the table SceneObject and returns its entity id.</summary>
    internal static ulong PutThing(int kind, Vector3 place)
    {
        // The id is fixed, so there can be one such thing at a time: a second call sends news of
        // the same entity.
        const ulong entity = 900;
        if (!NetObjectManager.IsInstanced)
            WaitFor(NetObjectManager.CreateInstance());
        DataManager.UpdateFrameData(new FrameDataUpdate
        {
            ObjectList = { new SceneObjectUpdate
            {
                EntityId = entity, Object = new ObjectSnapShot { CfgId = kind },
                Transform = new TransformSnapShot { Position = new() { X = place.X, Y = place.Y, Z = place.Z }, Rotate = new() },
            } },
        }, false);
        // The message only announces the thing. Its object may come frames later, so the id is
        // returned once a query finds it.
        WaitFor(Appear());
        return entity;

        static async Task Appear()
        {
            while (NetObjectManager.Query(entity) == null)
                await Frame.Next();
        }
    }

    /// <summary>Holds keys, such as "W LeftShift", for some seconds and releases all others. Runs frame by frame.</summary>
    internal static void Hold(string keys, double seconds, Action? eachFrame = null)
    {
        // An empty string gives an empty set, which releases all keys. Names have to be those of
        // the enum Key, or the parsing throws.
        var wanted = keys.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Enum.Parse<Key>).ToHashSet();
        // Only keys whose state differs get an event, so a key held over two calls isn't pressed
        // anew. Distinct is there because several names of an enum can share one value.
        foreach (var key in Enum.GetValues<Key>().Distinct().Where(key => Devices.IsDown(key) != wanted.Contains(key)))
            Devices.Feed(new InputEvent(wanted.Contains(key) ? InputKind.KeyDown : InputKind.KeyUp, (int)key));
        // Only the last frame is drawn.
        var loop = GameLoop.Current;
        var render = loop.Phases.Single(static phase => phase.Name == LoopPhase.Render);
        loop.Phases.Remove(render);
        // 0.5 seconds make 30 frames. The render phase returns for the last one, so the time has
        // to come to at least one frame. It is added at the end of the phases.
        for (var frames = (int)Math.Round(seconds / FrameLength); frames > 0; frames--)
        {
            if (frames == 1)
                loop.Phases.Add(render);
            Stage.Step(FrameLength);
            // Called after the step, so it sees the state that this frame has produced, the last
            // frame included.
            eachFrame?.Invoke();
        }
    }

    /// <summary>
    /// Loads what the player needs and spawns him. Each await ends before the next step begins, so
    /// keep the order when adding a manager.
    /// </summary>
    static async Task Start(Vector3 place, uint gender)
    {
        Veyra.Base.Framework.Define.projectType = Veyra.Base.Framework.EProjectType.Bundle;
        await LoaderManager.CreateInstance();
        ConfigCenter.Init();
        BodyParts.InitPartCfg();
        await AudioManager.CreateInstance();
        ConfigBuilder.BuildCommonColor();
        await InputManager.CreateInstance();
        await TavroManager.CreateInstance();
        await NetEntityManager.CreateInstance();
        // These five are started together and may end in any order, so none of them may count on
        // another being ready.
        await Task.WhenAll(AnimationManager.CreateInstance(), StateConfigManager.CreateInstance(), PlayerManager.CreateInstance(),
            CameraManager.CreateInstance(), CameraControlBridge.LoadConfig());
        var data = IData.Create<PlayerData>();
        // The data has to carry place and gender before the spawning, which takes them from here.
        data.InitData(new PlayerDataUpdate
        {
            EntityId = 1, BaseInfo = new HumanBaseInfo { Gender = gender },
            Transform = new TransformSnapShot { Position = new() { X = place.X, Y = place.Y, Z = place.Z }, Rotate = new() },
        });
        await PlayerManager.SpawnLocalPlayer(data);
        CameraControlBridge.IsUse = true;
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        // Comes last, because the player's transform exists only after he has been spawned.
        CameraManager.SwitchTarget(PlayerManager.PlayerTransform!, false, true);
    }
}
