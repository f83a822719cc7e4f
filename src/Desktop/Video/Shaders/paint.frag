in vec2 at;
in vec4 tint;

uniform sampler2D page;

out vec4 result;

void main()
{
    result = tint * texture(page, at);
}
