using Engine.Cameras;
using Veyra.Config;
using SceneObject = Engine.SceneObject;

namespace Veyra.Play.Shops;

/// <summary>
/// Shows the selected good as a rotating model next to the object where the player shops. Its position and that of the camera come from the
/// table Shop, relative to that object.
/// </summary>
sealed class GoodDisplay
{
    const float BlendTime = 0.6f;

    readonly NetObject thing;
    readonly SceneObject place;
    readonly PlayerController player;
    readonly CameraBlend blend = CameraManager.CameraKit.RigBrain.DefaultBlend;
    ShelfSlot? slot;

    GoodDisplay(NetObject thing, Shop shop, PlayerController player)
    {
        (this.thing, this.player) = (thing, player);
        place = new SceneObject("Chosen good", thing.Transform);
        place.Transform.SetLocalPose(shop.itemModel_Position + shop.nPC_Position, System.Numerics.Quaternion.Identity);
        var lens = CameraManager.CameraKit.RigBrain.Output.FieldOfView;
        CameraManager.SetDefaultBlend(BlendTime, BlendStyle.Linear);
        CameraManager.SwitchCameraMode(CameraMode.DefaultStore);
        (CameraManager.CurrentModeImpl as DefaultStoreMode)?.MoveCamera(thing.Transform.ToWorld(shop.camera_Position),
            thing.Transform.Rotation * Angles.ToRotation(shop.camera_Rotation), lens);
        player.SetHidden(this, true);
    }

    /// <summary>Creates the display. Returns null if the shop has no object, or no position for the model.</summary>
    internal static GoodDisplay? Of(NetObject? thing, Shop shop) => thing.Alive() is { } stand && shop.itemModel_Position != default
        && PlayerManager.Controller.Alive() is { } player ? new GoodDisplay(stand, shop, player) : null;

    /// <summary>Shows a good, or nothing if it is null.</summary>
    internal void Show(ShopGoodData? good)
    {
        if (slot?.Good == good)
            return;
        slot?.Clear();
        slot = good == null || thing.Alive() == null ? null : new ShelfSlot(place.Transform, ahead: default, good);
        slot?.Load().Forget();
    }

    internal void Update(float deltaTime)
    {
        if (thing.Alive() != null)
            slot?.Update(deltaTime, isChosen: true);
    }

    internal void End()
    {
        slot?.Clear();
        place.Alive()?.Destroy();
        player.Alive()?.SetHidden(this, false);
        CameraManager.SetDefaultBlend(blend.Duration, blend.Style);
        if (CameraManager.CurrentMode == CameraMode.DefaultStore)
            CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
    }
}
