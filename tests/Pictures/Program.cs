/*
 * Picks what to run from the first argument: a set of photos or films, a single picture to show,
 * save or time, or else the xUnit runner. The cases are tried from top to bottom, and each one
 * returns. Saving is turned into showing with a file name, so both share the lookup of the picture
 * at the end.
 */
using PicturesTests;
using Xunit.Runner.InProc.SystemConsole;

if (args is ["--view", var view, var folder])
{
    StartViews.Take(view, folder);
    return 0;
}
if (args is ["--photos", var photos, .. var kinds])
{
    PartPhotos.Take(photos, kinds);
    return 0;
}
if (args is ["--vehicles", var vehicles])
{
    VehiclePhotos.Take(vehicles);
    return 0;
}
if (args is ["--goods", var goods, .. var items])
{
    ItemPhotos.Take(goods, items);
    return 0;
}
if (args is ["--places", var places])
{
    PlacePhotos.Take(places);
    return 0;
}
if (args is ["--films", var films, var gender, .. var rows])
{
    CityFilms.Take(films, uint.Parse(gender), rows);
    return 0;
}
// Arguments: --save FILE NAME [LANGUAGE] [touch]
var isSaved = args is ["--save", ..];
// Read before args is replaced below, which drops the file name.
var file = isSaved ? args[1] : "";
if (isSaved)
{
    // "--save a.png Question English" becomes "--show Question English", so the language is now
    // the third argument.
    args = ["--show", .. args[2..]];
    PicturesTests.Walking.PlayHud.Language = args is [_, _, var language, ..] ? Enum.Parse<EGameLanguage>(language) : EGameLanguage.English;
    Define.platformType = args is [.., "touch"] ? EPlatformType.Mobile : Define.platformType;
}
// No arguments, or "--show" without a name, end up at the test runner too.
if (args is not [var command and ("--show" or "--time"), var name, .. var presets])
    return await ConsoleRunner.Run(args);

Stage.IsMeasured = command == "--time";
if (Stage.IsMeasured && name == nameof(CityFlight))
{
    // Only a single further argument counts as the size.
    CityFlight.Run(presets is [var size] ? int.Parse(size) : 1024);
    return 0;
}
if (Stage.IsMeasured && name == nameof(Twilight))
{
    Twilight.Measure();
    return 0;
}
if (Stage.IsMeasured && name == nameof(PeopleInView))
{
    new PeopleInView().Compare();
    return 0;
}
if (Stage.IsMeasured && name == nameof(WalkedWays))
{
    WalkedWays.Walk(50);
    return 0;
}
if (Stage.IsMeasured && name == nameof(PresetChanges))
{
    PresetChanges.Measure();
    return 0;
}

// Unlike the comparisons above, this lookup ignores case. An unknown name gives null, which the
// next check rejects together with types that aren't pictures.
var type = typeof(PictureTest).Assembly.GetType($"PicturesTests.{name}", throwOnError: false, ignoreCase: true);
if (type?.IsSubclassOf(typeof(PictureTest)) != true)
{
    Console.Error.WriteLine($"There is no picture '{name}' in tests/Pictures.");
    return 1;
}
var picture = (PictureTest)Activator.CreateInstance(type)!;
if (Stage.IsMeasured)
    picture.Measure(presets);
else if (isSaved)
    picture.Save(file);
else
    picture.Show();
return 0;
