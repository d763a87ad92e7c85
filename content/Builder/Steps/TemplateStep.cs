/*
 * Reads the tree with a FileCheck, drops the result, and then adds the file's own bytes unchanged.
 */
using Engine;

namespace Content.Steps;

/// Trees of objects: "Name.prefab.json".
sealed class TemplateStep : IStep
{
    public string[] Endings => [".prefab.json"];

    public int Version => 1;

    public void Cook(SourceFile file, IOutput output)
    {
        Template.Read(file.Address, file.Bytes, new FileCheck(file, output));
        output.Add(file.Address, "template", file.Bytes);
    }
}
