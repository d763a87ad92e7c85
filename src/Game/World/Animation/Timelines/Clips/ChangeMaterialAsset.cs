/*
 * Takes over the materials of the renderers below the bound object at the first usable frame and
 * returns them at the end of the clip. Both steps go through one Lent that the clips share, with
 * the clip itself passed as the borrower.
 */
using Engine.Animation;
using Engine.Drawing;

namespace Veyra.World.Animation;

/// <summary>Replaces all materials of an object by one while the clip plays.</summary>
public sealed class ChangeMaterialAsset : TimelineClipAsset
{
    public Material targetMaterial = Material.Missing;

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new ChangeMaterialClip(targetMaterial);

    sealed class ChangeMaterialClip(Material target) : TimelineBehaviour
    {
        static readonly Lent<MeshRenderer, Material[]> materials =
            new(static renderer => renderer.Materials, static (renderer, own) => renderer.Materials = own);

        readonly List<MeshRenderer> changed = [];

        public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime)
        {
            // A filled list means that the materials are already taken. If no renderer was found,
            // the next frame searches again.
            if (changed.Count > 0 || bound is not SceneObject thing)
                return;
            thing.GetAllInChildren(changed);
            foreach (var renderer in changed)
                materials.Take(renderer, this, [target]);
        }

        public override void OnClipEnd()
        {
            // Goes through the renderers collected at the start, not through the object's present
            // children.
            foreach (var renderer in changed)
                materials.Return(renderer, this);
            changed.Clear();
        }
    }
}
