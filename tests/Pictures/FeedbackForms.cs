/*
 * Opens the feedback panel and enters a long text with an accented letter, so that the picture
 * shows a well-filled field.
 */
namespace PicturesTests;

public class FeedbackForms : GamePicture
{
    protected override async Task Open()
    {
        var form = await UIManager.Open<FeedbackPanel>();
        form!.View.descriptionTextField.Value = "The lamp before the Harbour Café doesn't shine, and the cat on the bench never wakes up. "
            + "I waited for a whole day of the city, with a sandwich, and then for another one.";
    }
}
