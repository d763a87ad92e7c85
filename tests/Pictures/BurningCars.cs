/*
 * Puts the player into a car and sends it damage stages 1 to 4 and then its death, with pictures
 * taken from a fixed view. `Show` lets time pass before it reads the image, so the effects of one
 * stage carry on into the next, and the eight pictures form one continuous sequence.
 */
using PicturesTests.Walking;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>
/// The stages of a damaged car, by the health that the server sends: smoke, black smoke, fire, a large fire, the explosion and the wreck.
/// </summary>
public class BurningCars() : GroundPicture(80, 80, Asphalt)
{
    static readonly Vector3 eye = new(5.5f, 2.6f, 8.5f), target = new(0, 0.9f, 0);

    protected override Picture Take()
    {
        Camera.Object.Destroy();
        TestGround.Enter(content, new Vector3(0, 0.02f, -20));
        TestGround.WaitFor(NetManager.CreateInstance());
        TestGround.WaitFor(ObjectPoolUtility.CreateInstance());
        TestGround.WaitFor(EffectManager.CreateInstance());
        TestDrive.Begin(2, default);
        TestDrive.Vehicle.VehicleAppearanceComp.InitVehicleTestColor([new Color(0.91f, 0.34f, 0.25f)]);
        // The view is set again before each rendering, so it holds even if the game moves the
        // camera in the meantime.
        Engine.Drawing.Camera.BeginRendering += static camera =>
        {
            camera.FieldOfView = 34;
            camera.Transform.Position = eye;
            camera.Transform.LookAt(target);
        };
        var pictures = new List<Picture>();
        for (var stage = 1; stage <= 4; stage++)
        {
            TestDrive.Tell(vehicle => vehicle.DestructibleInfo = new() { CanUse = true, DamageStageId = stage });
            Show(2.5f);
        }
        TestDrive.Tell(static vehicle => vehicle.BaseStatus = new() { IsDead = true });
        // These waits add up: the pictures show the car 0.12, 0.37, 0.97 and 3.97 s after the news
        // of its death.
        foreach (var moment in new[] { 0.12f, 0.25f, 0.6f, 3 })
            Show(moment);
        return Sheet.Of(pictures, 4);

        void Show(float seconds)
        {
            Stage.Pass(seconds);
            pictures.Add(Graphics.Read().Resized(480, 270));
        }
    }
}
