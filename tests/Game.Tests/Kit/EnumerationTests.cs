/*
 * Checks how members of an Enumeration are compared, named and looked up. Two small enumerations
 * share the number 3, which shows that equality depends on the type as well as the number.
 */
using Fernhallow.Kit;

namespace Fernhallow.Game.Tests;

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
        public static readonly Weather Rain = new(3, "Rain");

        public override Type Type => typeof(Weather);
    }

    [Fact]
    public void A_member_that_was_saved_by_its_number_is_the_declared_one()
    {
        // Only the number is given. Equality and hash code follow from 3, and the name is taken
        // from the declared Autumn; number 2 has no declared member, so its name stays empty.
        var saved = new Season(3, "");
        Assert.True(saved == Season.Autumn);
        Assert.Equal(Season.Autumn.GetHashCode(), saved.GetHashCode());
        Assert.Equal("Autumn", saved.Name);
        Assert.EndsWith("Season, ID: 3, Name: Autumn", saved.ToString());
        Assert.Equal("", new Season(2, "").Name);
        Assert.False(saved.Equals(Weather.Rain));
        Assert.True(saved != null);
    }

    [Fact]
    public void Members_are_found_in_the_order_of_their_declaration()
    {
        Assert.Equal([Season.Spring, Season.Autumn], Enumeration.GetMerbersOf<Season>());
        Assert.Same(Season.Autumn, Enumeration.GetMemberByName<Season>("Autumn"));
        // Names are matched with their case, and an unknown name or number gives null instead of
        // an exception.
        Assert.Null(Enumeration.GetMemberByName<Season>("autumn"));
        Assert.Null(Enumeration.GetMemberByID<Season>(1));
        // Order goes by number even across types: 0 comes before 3.
        Assert.True(Season.Spring.CompareTo(Weather.Rain) < 0);
    }
}
