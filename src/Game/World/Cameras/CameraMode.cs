/*
 * Names the views that CameraManager switches between. None is zero, the value its mode fields
 * start with; Aircraft, Helicopter and HangUp have no implementation registered there, so
 * GetCameraMode returns null for them.
 */
namespace Veyra.World.Cameras;

public enum CameraMode
{
    None, ThirdPerson, FirstPerson, Vehicle, Aircraft, Helicopter, VehicleInAppendix, FirstPersonVehicle, Dialogue, Indoor, Cutscene, Free,
    Fixed, RoleCreate, WeaponStore, CoffeeShop, ConvenienceStore, Restaurant, Death, Entrance, HangUp, DefaultStore, SwitchCamera,
}
