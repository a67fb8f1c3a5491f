/*
 * Answers the image code wrongly once and rightly once, each time with another kind of picture.
 * The switch to JPEG is set before the wrong answer goes out, so that it already holds for the
 * second picture. Seeing the character selection proves that the right letters let him in.
 */
namespace ZyrMobile.Practice.Play.Journeys;

public sealed class ImageCodeJourney : Journey
{
    public override string Name => "image-code";
    public override string Shows => "the server asks for the letters in a picture, of either kind, until they are right";
    public override string Servers => "ImageCode";

    public override async Task Go(Player player)
    {
        await player.ToLogin();
        await player.LogIn();
        await player.See("Image code");
        await player.Picture("first");
        player.Practice.Servers.Switches.JpegImageCode = true;
        await player.Type("MOSS");
        await player.Tap("GDR_BTN_ACCEPT");

        await player.See("1 of 5");
        await player.Picture("second");
        await player.Fill("GDR_EDT_CODEIN", Names.Account.ImageCode);
        await player.Press(Engine.Key.Enter);
        await player.See("CPSCharacterSelect");
    }
}
