using PicturesTests.Walking;
using Veyra.Base.Authored;
using Veyra.Protocol;
using Flag = Veyra.Config.ConfigConst.GameplayFlag;

namespace PicturesTests;

/// <summary>
/// The contents of a crate fly out and lie around it. A bar of chocolate glides on to the player who opened the crate; a toy car doesn't.
/// No server puts the chocolate into the bag, so it comes back.
/// </summary>
public class OpenedCrate : GroundPicture
{
    const int Chocolate = 203, ToyCar = 211;

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        TestGround.WaitFor(Task.WhenAll(FlagData.Init(), EditorConfigManager.Init(),
            NetManager.CreateInstance(), NetObjectManager.CreateInstance()));
        DataManager.EnterScene(new EnterSceneRes { EntityId = 1, SelfInfo = new PlayerDataUpdate { EntityId = 1 } });
        TestGround.AddCamera(30, new Vector3(4.4f, 2, -1.6f), new Vector3(0, 0.7f, 0.5f));
        Tell(10, new Vector3(0, 0, 1), new() { AssetFlagId = 1038102 },
            new() { GameplayFlagList = { new() { Flag = Flag.ENTITY_ITEM_STATE_OPENED, Stack = 1 } } });
        TestGround.Hold("", 0.5);
        foreach (var (entity, item, x) in new[] { (11ul, Chocolate, 0.7f), (12ul, ToyCar, -0.7f) })
            Tell(entity, new Vector3(x, 0, 0.1f), new() { AssetFlagId = item }, new()
                { ContextList = { new() { SelfId = 2, CfgId = Flag.GAS_BEHAVIOR_NORMAL_PICKUPPROTECTION, CasterEntity = 1 } } });
        var moments = new List<Picture>();
        foreach (var seconds in new[] { 0.2, 0.2, 0.15, 0.034, 0.017, 0.6 })
        {
            TestGround.Hold("", seconds);
            moments.Add(Graphics.Read().Resized(640, 360));
        }
        return Sheet.Of(moments, 3);
    }

    static void Tell(ulong entity, Vector3 place, EditorInfo kind, GASProto state) => DataManager.UpdateFrameData(new FrameDataUpdate
    {
        ObjectList = { new SceneObjectUpdate
        {
            EntityId = entity, EditorInfo = kind, GasInfo = state,
            Transform = new TransformSnapShot { Position = new() { X = place.X, Y = place.Y, Z = place.Z }, Rotate = new() { Y = 180 } },
        } },
    }, false);
}
