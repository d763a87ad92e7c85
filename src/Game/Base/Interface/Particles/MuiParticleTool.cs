/*
 * Forwards the frame update to registered controllers in order of registration. Dispose only
 * empties the list and doesn't free the controllers.
 */
namespace Veyra.Base.Interface;

/// <summary>Updates the particles of all panels and widgets once per frame.</summary>
public sealed class MuiParticleTool
{
    readonly List<ParticleController> controllers = [];

    public void RegisterParticleController(ParticleController controller) => controllers.Add(controller);

    public void UnregisterParticleController(ParticleController controller) => controllers.Remove(controller);

    public void Update()
    {
        // Indexing, unlike foreach, tolerates a controller that is registered during the loop.
        for (var i = 0; i < controllers.Count; i++)
            controllers[i].Update();
    }

    public void Dispose() => controllers.Clear();
}
