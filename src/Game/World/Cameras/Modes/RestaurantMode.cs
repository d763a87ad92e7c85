/*
 * Uses the shop view unchanged, with settings loaded as "RestaurantCameraConfig".
 */
namespace Veyra.World.Cameras;

public sealed class RestaurantMode(CameraKit cameraKit) : ShopMode<ShopCameraConfig>(cameraKit);
