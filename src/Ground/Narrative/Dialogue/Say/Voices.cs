namespace Fernhallow;

/// <summary>How letters sound while somebody speaks: large animals have deep voices.</summary>
internal static class Voices
{
    internal const string Usual = "Letter_SFX_UI";

    private const float Large = 1.02f;
    private const float Small = 0.9f;

    /// <param name="size">Of the figure; most are about 1.</param>
    internal static string Of(float size) => size > Large ? "LetterLow_SFX_UI" : size < Small ? "LetterHigh_SFX_UI" : Usual;
}
