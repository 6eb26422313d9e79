/*
 * Selects the language whose index is LanguageCode and only then continues, so the commands after
 * this one run after the selection call.
 */
namespace Fernhallow;

public sealed class ZeltSetLanguage : Command
{
    /// <summary>Index of the language in <see cref="IndexObject.Language"/>.</summary>
    public int LanguageCode { get; set; }

    public override string Summary => LanguageCode.ToInvariant();

    public override Color ButtonColor => Color.Hex("#B8D2EB");

    public override void OnEnter()
    {
        Localization.Instance.SelectLanguage(LanguageCode);
        Continue();
    }
}
