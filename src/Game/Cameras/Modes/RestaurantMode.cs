/*
 * Makes ShopMode concrete; the class name leads it to load "RestaurantCameraConfig".
 */
namespace Veyra.Gameplay.Modules.BigWorld;

public sealed class RestaurantMode(CameraKit cameraKit) : ShopMode<ShopCameraConfig>(cameraKit);
