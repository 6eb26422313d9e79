/*
 * Lists the menu dialogs, refreshing the record first if it is still empty.
 */
namespace Fernhallow;

public sealed class ZeltMenuAssetRecord() : BaseAssetRecord<MenuDialog, ZeltMenuDialog>("TarnelMenuDialog")
{
    public override List<MenuDialog> GetAssets()
    {
        if (RecordIsEmpty) Refresh();
        return base.GetAssets();
    }
}
