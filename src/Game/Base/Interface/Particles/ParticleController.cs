/*
 * Instantiates particle templates under a common root and shows each through an image in the
 * interface. Controllers come from a pool: GetController is followed by InitParticles, which fills
 * the dictionary of images and the list of copies. Show, Hide and Reset then look up an image by
 * the name of its copy, while Update repaints the images. Clear tears down both collections, so
 * that the pooled object starts empty.
 */
using Engine.Drawing;
using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>The particles of one panel or widget, by the names of their templates.</summary>
public sealed class ParticleController : IReference
{
    readonly Dictionary<string, MParticleImage> particleImageDict = [];
    readonly List<SceneObject> copies = [];

    public string Name { get; private set; } = "";

    public static ParticleController GetController() => ReferencePool.Get<ParticleController>();

    public static void FreeController(ParticleController controller) => ReferencePool.Release(controller);

    public void InitParticles(Template[] assets, Element root, string rootName)
    {
        Name = rootName;
        foreach (var asset in assets)
        {
            var copy = asset.Instantiate(UIManager.ParticleRoot!.Transform);
            // The copy is recorded before its components are checked, so Clear also destroys a
            // copy that is rejected below.
            copies.Add(copy);
            if (copy.Get<ParticleLink>() is not { } link || copy.Get<Particles>() is not { } particles)
            {
                MLog.Error?.Log(LogModule.UI + " ParticleController InitParticles Found ParticleLink component failed in Prefab "
                    + copy.Name + ".");
                continue;
            }
            // The particles are drawn by the interface, not in the scene.
            particles.IsEnabled = false;
            particleImageDict[copy.Name] = MakeImage(link, particles, root);
        }
    }

    public void Show(string name) => Play(name, true);

    /// <summary>Hides particles. They continue from the same state when they are shown again.</summary>
    public void Hide(string name) => Play(name, false);

    /// <summary>Shows particles from the beginning.</summary>
    public void Reset(string name)
    {
        // The restart comes before Play, so the image is shown with particles that are already
        // back at their beginning.
        if (particleImageDict.TryGetValue(name, out var image))
            image.ParticleSystem!.Restart();
        Play(name, true);
    }

    public void Update()
    {
        foreach (var image in particleImageDict.Values)
            image.Repaint();
    }

    void IReference.Clear()
    {
        foreach (var image in particleImageDict.Values)
        {
            image.Dispose();
            image.Parent?.Remove(image);
        }
        // A copy for which Alive returns null is skipped.
        foreach (var copy in copies)
            copy.Alive()?.Destroy();
        particleImageDict.Clear();
        copies.Clear();
    }

    static MParticleImage MakeImage(ParticleLink link, Particles particles, Element root)
    {
        var image = new MParticleImage { Picking = Picking.Ignore, ParticleSystem = particles, Texture = link.texture };
        image.Style.Position = Position.Absolute;
        image.IsShown = false;
        // Without a matching target the image is still returned and stored under its name, but it
        // isn't placed in the document.
        if (root.Find(link.targetElementName) is not { } target)
            return image;
        image.Target = target;
        if (link.insertPosition == ParticleLink.InsertPosition.BeforeTarget)
            image.PlaceInFront(target);
        else
            image.PlaceBehind(target);
        return image;
    }

    void Play(string name, bool isShown)
    {
        // An unknown name is ignored, so callers needn't check whether a template was loaded.
        if (!particleImageDict.TryGetValue(name, out var image))
            return;
        image.Active = isShown;
        image.IsShown = isShown;
        image.ParticleSystem!.Rest();
    }
}
