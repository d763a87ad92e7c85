/*
 * Walks the panels and widgets of each folder in the index, registers the files that they need
 * with the output, and adds the index unchanged.
 */
using Engine.Assets;

namespace Content.Steps;

/// The list of panels and widgets. Each must have its document and its motions.
sealed class LayoutIndexStep : IStep
{
    public string[] Endings => ["UIInfo.json"];

    public int Version => 2;

    public void Cook(SourceFile file, IOutput output)
    {
        var names = new HashSet<string>();
        foreach (var folder in DataNode.Parse(file.Bytes).Items)
            foreach (var entry in (folder["panels"]?.Items ?? []).Concat(folder["widgets"]?.Items ?? []))
            {
                // Without both values no path can be built, so the entry is skipped after the
                // fault.
                if (entry["name"] is not { } name || entry["folder"] is not { } place)
                {
                    output.Fault(file.Path, entry.Line, "a panel or widget needs a name and a folder");
                    continue;
                }
                // Names must be unique across all folders, and between panels and widgets.
                if (!names.Add(name.Text))
                    output.Fault(file.Path, entry.Line, $"'{name.Text}' stands there twice");
                // For the folder "Shop" and name "Buy", a motion "Open" needs
                // "UI/Group_PC/Shop/BuyMotion/Open.asset".
                var path = $"UI/Group_PC/{place.Text}/{name.Text}";
                output.Need($"{path}.uxml", file.Path, entry.Line);
                foreach (var motion in entry["motions"]?.Items ?? [])
                    output.Need($"{path}Motion/{motion.Text}.asset", file.Path, motion.Line);
                foreach (var particle in entry["particles"]?.Items ?? [])
                    output.Need($"{path}Particle/{particle.Text}.prefab", file.Path, particle.Line);
            }
        output.Add(file.Address, "text", file.Bytes);
    }
}
