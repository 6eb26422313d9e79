/*
 * Tests enumeration classes, whose members are static fields with an id and a name. It covers
 * equality by type and id, the lookup and order of the declared members, and saving them as JSON,
 * from which the declared member itself is loaded. The nested classes provide ordinary members, an
 * id that occurs in two types, and a type whose members are declared in a derived class.
 */
namespace Fernhallow.Tests;

public class EnumerationTests
{
    private sealed class Season(int id, string name) : Enumeration(id, name)
    {
        public static readonly Season Spring = new(0, "Spring");
        public static readonly Season Autumn = new(3, "Autumn");

        public override Type Type => typeof(Season);
    }

    private sealed class Weather(int id, string name) : Enumeration(id, name)
    {
        /// <summary>
        /// Has the same id as Autumn on purpose, to show that members of different types aren't
        /// equal.
        /// </summary>
        public static readonly Weather Rain = new(3, "Rain");

        public override Type Type => typeof(Weather);
    }

    [Fact]
    public void A_member_with_a_saved_id_equals_the_declared_member()
    {
        // Stands for a member that was loaded from a save with nothing but its id. Equality, hash
        // code and name all have to follow from id 3.
        var saved = new Season(3, "");
        Assert.True(saved == Season.Autumn);
        Assert.Equal(Season.Autumn.GetHashCode(), saved.GetHashCode());
        Assert.Equal("Autumn", saved.Name);
        Assert.EndsWith("Season, ID: 3, Name: Autumn", saved.ToString());
        Assert.Equal("", new Season(2, "").Name);
        Assert.False(saved.Equals(Weather.Rain));
        Assert.True(saved != null);
    }

    /// <summary>
    /// Names Errands as the type that declares its members. A field of type Errand can thus be
    /// loaded although Errand itself has none.
    /// </summary>
    private class Errand(int id, string name) : Enumeration(id, name)
    {
        public override Type Type => typeof(Errands);
    }

    private sealed class Errands(int id, string name) : Errand(id, name)
    {
        public static readonly Errand Wood = new Errands(1, "Wood");
        public static readonly Errand Berries = new Errands(2, "Berries");
    }

    private sealed class Diary
    {
        /// <summary>
        /// Starts with a shared static member. A reader that filled this object in place would
        /// change Spring for the whole program.
        /// </summary>
        public Season season = Season.Spring;
        public List<Errand> errands = [];
    }

    [Fact]
    public void Records_save_the_name_and_id_of_a_member_and_load_the_declared_member()
    {
        var text = RecordJson.Write(new Diary { season = Season.Autumn, errands = [Errands.Berries] });
        Assert.Equal("""{"season":{"name":"Autumn","id":3},"errands":[{"name":"Berries","id":2}]}""", text);
        var read = RecordJson.Read<Diary>(text)!;
        // Same is stricter than Equal: it demands the declared object, not merely one with an
        // equal id.
        Assert.Same(Season.Autumn, read.season);
        Assert.Same(Errands.Berries, Assert.Single(read.errands));
        Assert.Equal((0, "Spring"), (Season.Spring.ID, Season.Spring.Name)); // reading must not change the default member of the field
        // Turns the id 3 into the text "3" in the JSON, which must be rejected and not converted.
        Assert.Throws<FormatException>(() => RecordJson.Read<Diary>(text.Replace(":3", ":\"3\"")));
    }

    [Fact]
    public void Members_are_listed_in_the_order_of_their_declaration()
    {
        Assert.Equal([Season.Spring, Season.Autumn], Enumeration.GetMerbersOf<Season>());
        Assert.Same(Season.Autumn, Enumeration.GetMemberByName<Season>("Autumn"));
        // The lookup by name is case-sensitive, and an unknown name or id gives null instead of an
        // exception.
        Assert.Null(Enumeration.GetMemberByName<Season>("autumn"));
        Assert.Null(Enumeration.GetMemberByID<Season>(1));
        // Members of different types can be compared too: the ids decide, and 0 comes before 3.
        Assert.True(Season.Spring.CompareTo(Weather.Rain) < 0);
    }
}
