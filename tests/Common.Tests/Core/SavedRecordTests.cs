/*
 * Checks that handles with the same id work on one shared object, that a normal restart saves its
 * changes while a kill drops them, and that saved text replaced from elsewhere wins over an object
 * read earlier.
 */
namespace Fernhallow.Tests;

public sealed class SavedRecordTests : IDisposable
{
    private const string Id = "55b5d14c-a040-4688-b69f-983cd55e35a8";

    private readonly HeadlessGame _game = new();

    public SavedRecordTests() => CoreSetup.Register();

    public void Dispose() => _game.Dispose();

    private sealed class Record
    {
        public int count;
    }

    [Fact]
    public void Two_handles_of_a_saved_record_share_one_object_and_its_changes_are_saved()
    {
        var made = 0;
        var (here, there) = (Make(), Make());
        SavedRecord<Record> Make() => new(Id, () => new Record { count = ++made });

        // The first use makes the record with count 1, Change() raises it to 11 and the direct
        // increment to 12. Afterwards it comes from the save, so made stays 1.
        here.Change(static r => r.count += 10);
        Assert.Same(here.Value, there.Value);
        there.Value.count++; // changes the record without calling Change(), because a restart has to save such a change, too
        _game.Restart();
        Assert.Equal((12, 1), (here.Value.count, made));

        here.Value.count = 50;
        _game.Restart(killed: true);
        Assert.Equal(12, there.Value.count);
    }

    [Fact]
    public void A_record_is_read_again_after_its_saved_text_was_replaced()
    {
        var record = new SavedRecord<Record>(Id, static () => new());
        var old = record.Value;
        SaveManager.GetPersistentVariableBase("Quests", "TrackedQuests")!.Value = "{\"count\":7}";
        old.count = 3;
        // Losing focus must not write the old object's 3 over the replaced text.
        Loop.SetFocus(false);
        Assert.Equal(7, record.Value.count);
    }
}
