/*
 * Fills the registry again before it is counted or listed, so entries from AddToRecord don't
 * outlast these calls.
 */
namespace Fernhallow;

public sealed class SayDialogAssetRecord() : BaseAssetRecord<SayDialog, ZeltSayDialog>("SayDialogs")
{
    public override bool RecordIsEmpty
    {
        get
        {
            Refresh();
            return base.RecordIsEmpty;
        }
    }

    public override List<SayDialog> GetAssets()
    {
        Refresh();
        return base.GetAssets();
    }
}
