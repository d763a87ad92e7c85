/*
 * Checks how style sheets and styles set by code decide the look of elements, and how faults in
 * sheets and layouts are reported. The first two tests build a small tree under the stage's root
 * and call Step before they read Box or Resolved, since the results are worked out there. The last
 * one needs no stage, because the parsers call back with a line and a message.
 */
using Engine.Interface;
using Engine;
using Xunit;

namespace EngineTests;

public class StyleTests
{
    readonly InterfaceStage stage = new();

    [Theory]
    [InlineData(".a { width: 1px } .b { width: 2px }", 2)]
    [InlineData("#it { width: 1px } .a.b { width: 2px } Label { width: 3px }", 1)]
    [InlineData(".a.b { width: 1px } .a { width: 2px }", 1)]
    [InlineData(".outer .a { width: 1px } .a { width: 2px }", 1)]
    [InlineData(".outer > .a { width: 1px } .a { width: 2px }", 2)]
    [InlineData("TextElement { width: 1px } .other, Label { width: 2px }", 2)]
    [InlineData(".outer { --size: 4px } .a { width: var(--size) }", 4)]
    [InlineData(".a { width: 7px; width: nonsense } .c .a { width: 1px }", 7)]
    public void The_most_specific_rule_wins_then_the_last(string sheet, float expected)
    {
        var outer = new Element();
        outer.AddClass("outer");
        // Stands between the two without a class, so `.outer .a` matches the label but `.outer >
        // .a` doesn't.
        var middle = new Element();
        var label = new Label { Name = "it" };
        label.AddClass("a");
        label.AddClass("b");
        outer.Add(middle);
        middle.Add(label);
        // Drops the faults, because one case contains an invalid value on purpose: there `width:
        // 7px` must survive the nonsense after it.
        outer.AddSheet(new StyleSheet(sheet, (_, _) => { }));
        stage.Root.Add(outer);
        stage.Step();
        Assert.Equal(expected, label.Box.Width);
    }

    [Fact]
    public void Styles_set_by_code_override_sheets_and_are_inherited()
    {
        var box = new Element();
        var label = new Label();
        box.Add(label);
        stage.Root.Add(box);
        box.AddSheet(new StyleSheet(".red { color: #FF0000; height: 5px }"));
        box.AddClass("red");
        stage.Step();
        Assert.Equal(new Color(1, 0, 0), label.Resolved.Color);

        box.Style.Height = 9;
        box.Style.Color = Color.Black;
        stage.Step();
        Assert.Equal((Color.Black, 9), (label.Resolved.Color, box.Box.Height));
        // Null removes the value set by code, so the one from the sheet shows again.
        box.Style.Height = null;
        box.Style.Color = null;
        stage.Step();
        Assert.Equal((new Color(1, 0, 0), 5), (label.Resolved.Color, box.Box.Height));
    }

    [Fact]
    public void Faults_are_reported_with_their_line()
    {
        var faults = new List<string>();
        var sheet = ".a {\n  widht: 3px;\n  width: red;\n}\n/* { */\n.b:nonsense { }\n.c { width: 1px";
        _ = new StyleSheet(sheet, (line, fault) => faults.Add($"{line}: {fault}"));
        Assert.Equal(["2: there is no property 'widht'", "3: 'red' isn't a valid value for 'width'",
            "6: '.b:nonsense' isn't a valid selector", "7: the rule has no '}'"], faults);

        faults.Clear();
        var document = new LayoutDocument("test", "<Layout>\n <Element name='a' colour='red'/>\n <Nothing/>\n</Layout>");
        // Both children are made: the unknown attribute is skipped, and even the unknown control
        // leaves an element in its place.
        Assert.Equal(2, document.Make((line, fault) => faults.Add($"{line}: {fault}")).Children.Count);
        Assert.Equal(["2: Element has no attribute 'colour'", "3: there is no control 'Nothing'"], faults);
    }
}
